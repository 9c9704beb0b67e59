/** The cross solver on one core: its large table, the cross family, and the slowest step of the other methods. */
import { execFileSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import loadKernel, * as engine from '@tavrinel/cross-engine/cross_solver.ts';
import { makeTableFile } from '@tavrinel/cross-engine/tables/table-files.ts';
import { type Figure, medianOf, timed } from './bench.ts';

/**
 * Six faces with three turns each make 18 entries, in the order U, U2, U', D and so on; the
 * generator below picks them by index.
 */
const TURNS = [...'UDLRFB'].flatMap((face) => [face, `${face}2`, `${face}'`]);

/** The median over the same random walks in every run. */
function overScrambles(count: number, solve: (scramble: string) => unknown): Promise<number> {
  // The state starts anew in each call, so that every figure is taken over the same walks. It must
  // not start at 0, since multiplying would then keep it at 0 and give one turn forever.
  let state = 1;
  const nextTurn = () => {
    // The product stays below 2^53, so it is exact in a double. From 1 the first state is 48271;
    // shifted by 8 bits that is 188, and 188 % 18 = 8 picks L'.
    state = (state * 48271) % 2147483647;
    return TURNS[(state >> 8) % TURNS.length];
  };
  // The walk of 40 turns is made outside the timed call, so only solving counts. Neighbouring
  // turns may fall on the same face.
  return medianOf(count, () => {
    const scramble = Array.from({ length: 40 }, nextTurn).join(' ');
    return timed(() => solve(scramble));
  });
}

function memoryFigures(xcross: Uint8Array): Figure[] {
  // The jobs run in processes of their own, which can't see this array, so the table reaches them
  // through a file.
  const folder = mkdtempSync(join(tmpdir(), 'xcross-'));
  const path = join(folder, 'table.bin');
  try {
    writeFileSync(path, xcross);
    // Each child prints one number, which is parsed here. The script's path is relative, so the
    // bench has to start in the repository's root. A child that fails throws, and the folder is
    // still removed.
    return ['generate', 'cross', 'variant', 'f2leo'].map((job) => ({
      what: `memory of a worker: ${job}`,
      measured: Number(execFileSync(process.execPath, ['--expose-gc', 'tools/bench/cross-memory.mjs', job, path])),
      atMost: 130,
      unit: 'MB',
    }));
  } finally {
    rmSync(folder, { recursive: true });
  }
}

export async function crossEngineBench(): Promise<Figure[]> {
  await loadKernel(readFileSync('packages/cross-engine/wasm/cross_solver_bg.wasm'));
  // The clock starts after the kernel is loaded, so the figure holds the building of the table
  // alone.
  const start = performance.now();
  const xcross = engine.generate_xcross_table();
  const figures: Figure[] = [{ what: 'xcross table', measured: performance.now() - start, atMost: 2000 }];
  figures.push(...memoryFigures(xcross));
  const cross = new engine.CrossSolver(makeTableFile('pt_cross'));
  cross.attach_xcross(xcross);
  const variants = new engine.VariantSolver(
    xcross,
    makeTableFile('pt_cross_ins_C4'),
    makeTableFile('pt_pair_C4E0'),
    makeTableFile('pt_cross'),
    makeTableFile('pt_ep4eo12'),
    makeTableFile('pt_pscross'),
  );
  const layer = new engine.FirstLayerSolver(makeTableFile('opt_first_layer'));
  // The last two lines make their solver inside the timed call, so its construction is part of
  // every run; the others reuse one made beforehand.
  const lines: [what: string, atMost: number, runs: number, solve: (scramble: string) => unknown][] = [
    ['six crosses', 5, 41, (scramble) => cross.solve(scramble, 0)],
    ['six xcrosses', 20, 41, (scramble) => cross.solve(scramble, 1)],
    ['xxcross, one choice of slots', 1, 41, (scramble) => cross.solve_moves(scramble, 2, 0, 0, 1, '0,1')],
    ['xxxcross, one choice of slots', 25, 41, (scramble) => cross.solve_moves(scramble, 3, 0, 0, 1, '0,1,2')],
    ['all four pairs, one view', 1500, 9, (scramble) => cross.solve_face(scramble, 4, 0)],
    ['all four pairs with EO, one view', 1500, 3, (scramble) => variants.solve_moves(scramble, 1, 0, 4, 0, 1, '', -1)],
    ['first layer, six views', 1000, 9, (scramble) => layer.solve_stage(scramble, 1)],
    ['both 1x2x3 blocks, six views', 1000, 9, (scramble) => new engine.Roux223Solver().solve_stage(scramble, 4)],
    ['DR, six views', 1000, 9, (scramble) => new engine.EoDrSolver().solve_stage(scramble, 2)],
  ];
  for (const [what, atMost, runs, solve] of lines)
    figures.push({ what, measured: await overScrambles(runs, solve), atMost });
  return figures;
}
