/** The cross solver on one core: its large table, the cross family, and the slowest step of the other methods. */
import { readFileSync } from 'node:fs';
import loadKernel, * as engine from '@tavrinel/cross-engine/cross_solver.ts';
import { makeTableFile } from '@tavrinel/cross-engine/tables/table-files.ts';
import { type Figure, medianOf, timed } from './bench.ts';

const TURNS = [...'UDLRFB'].flatMap((face) => [face, `${face}2`, `${face}'`]);

/** The median over the same random walks in every run. */
function overScrambles(count: number, solve: (scramble: string) => unknown): Promise<number> {
  let state = 1;
  const nextTurn = () => {
    state = (state * 48271) % 2147483647;
    return TURNS[(state >> 8) % TURNS.length];
  };
  return medianOf(count, () => {
    const scramble = Array.from({ length: 40 }, nextTurn).join(' ');
    return timed(() => solve(scramble));
  });
}

export async function crossEngineBench(): Promise<Figure[]> {
  await loadKernel(readFileSync('packages/cross-engine/wasm/cross_solver_bg.wasm'));
  const figures: Figure[] = [
    { what: 'xcross table', measured: await timed(() => engine.generate_xcross_table()), atMost: 2000 },
  ];
  const cross = new engine.CrossSolver(makeTableFile('pt_cross'));
  cross.attach_xcross(makeTableFile('pt_cross_C4E0'));
  const layer = new engine.FirstLayerSolver(makeTableFile('opt_first_layer'));
  const lines: [what: string, atMost: number, runs: number, solve: (scramble: string) => unknown][] = [
    ['six crosses', 5, 41, (scramble) => cross.solve(scramble, 0)],
    ['six xcrosses', 20, 41, (scramble) => cross.solve(scramble, 1)],
    ['xxcross, one choice of slots', 1, 41, (scramble) => cross.solve_moves(scramble, 2, 0, 0, 1, '0,1')],
    ['xxxcross, one choice of slots', 25, 41, (scramble) => cross.solve_moves(scramble, 3, 0, 0, 1, '0,1,2')],
    ['all four pairs, one view', 1500, 9, (scramble) => cross.solve_face(scramble, 4, 0)],
    ['first layer, six views', 1000, 9, (scramble) => layer.solve_stage(scramble, 1)],
    ['both 1x2x3 blocks, six views', 1000, 9, (scramble) => new engine.Roux223Solver().solve_stage(scramble, 4)],
    ['DR, six views', 1000, 9, (scramble) => new engine.EoDrSolver().solve_stage(scramble, 2)],
  ];
  for (const [what, atMost, runs, solve] of lines)
    figures.push({ what, measured: await overScrambles(runs, solve), atMost });
  return figures;
}
