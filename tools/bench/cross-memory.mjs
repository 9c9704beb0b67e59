// Prints the megabytes that one of the solver's workers holds after its largest job. It runs the served files in a
// process of its own, since the bench's has other things in its memory: node --expose-gc cross-memory.mjs JOB XCROSS
import { readFileSync } from 'node:fs';
import { gunzipSync } from 'node:zlib';

const [job, xcrossPath] = process.argv.slice(2);
const served = (name) => new URL(`../../packages/cross-engine/wasm/served/${name}`, import.meta.url);
const table = (name) => gunzipSync(readFileSync(served(`tables/${name}.bin.gz`)));
const SCRAMBLE = "D2 F' R2 B U2 L2 F' D2 B2 R' U B' L D' F2 R U' L2 B R'";

const jobs = {
  generate: (engine) => engine.generate_xcross_table(),
  cross(engine) {
    const solver = new engine.CrossSolver(table('pt_cross'));
    solver.attach_xcross(readFileSync(xcrossPath));
    return solver.solve(SCRAMBLE, 2);
  },
  variant(engine) {
    const small = ['pt_cross_ins_C4', 'pt_pair_C4E0', 'pt_cross', 'pt_ep4eo12', 'pt_pscross'].map(table);
    const solver = new engine.VariantSolver(readFileSync(xcrossPath), ...small);
    return [0, 1].map((variant) => solver.solve_stage_progress(SCRAMBLE, variant, 1));
  },
  f2leo: (engine) => new engine.F2leoSolver(table('pt_cross')).solve_moves(SCRAMBLE, false, 0, 3, 0, 1, ''),
};

const before = process.memoryUsage.rss();
const engine = await import(served('cross_solver.js'));
await engine.default(readFileSync(served('cross_solver_bg.wasm')));
globalThis.answer = jobs[job](engine);
// Buffers are freed beside the program, but before the next collection begins.
globalThis.gc();
globalThis.gc();
console.log((process.memoryUsage.rss() - before) / 1024 ** 2);
