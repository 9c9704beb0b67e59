/**
 * Whole solutions as chains of steps: EO, DR, HTR, finish. Each step keeps what the one before has won, and the
 * shortest few chains go on, for every choice of the two axes. Moves are written as the scramble is held.
 */
import { ALL_TURNS, type Frame, frameOf, inverseOf, readTurns, turnIn, turnName } from '../core/cube.ts';
import { setOfMoves } from '../core/moves.ts';
import { findSolutions } from '../core/search.ts';
import { DOMINO_PROBES, DOMINO_TURNS, eoTable, finishTable, HALF_TURNS, htrTable } from './reduction-solvers.ts';

export interface Chain {
  steps: { step: string; m: string; len: number }[];
  total: number;
}

/** `width` chains go on from each step, found with up to `extra` moves to spare; `cap` are answered. */
const DEFAULTS = { width: 5, extra: 1, cap: 5 };

const STEPS = [
  { step: 'eo', probes: [{ table: eoTable }], turns: ALL_TURNS },
  { step: 'dr', probes: DOMINO_PROBES, turns: [...DOMINO_TURNS, ...readTurns("L L' R R'")] },
  { step: 'htr', probes: [{ table: htrTable }], turns: DOMINO_TURNS },
  { step: 'finish', probes: [{ table: finishTable }], turns: HALF_TURNS },
];

const AXIS_CHOICES = ['', 'y', 'z', 'z y', 'x', 'x y'].map(frameOf);

const rewritten = (text: string, frame: Frame) =>
  readTurns(text)
    .map((turn) => turnName(turnIn(frame, turn)))
    .join(' ');
const shortest = (chains: Chain[], count: number) => chains.sort((a, b) => a.total - b.total).slice(0, count);

function chainsIn(frame: Frame, scramble: string, { width, extra }: typeof DEFAULTS): Chain[] {
  let chains: Chain[] = [{ steps: [], total: 0 }];
  for (const { step, probes, turns } of STEPS) {
    const longer = chains.flatMap(({ steps, total }) => {
      const soFar = rewritten([scramble, ...steps.map(({ m }) => m)].join(' '), frame);
      const found = findSolutions(
        soFar,
        0,
        [{ probes, label: '' }],
        { extra, cap: width },
        { moves: setOfMoves(turns) },
      );
      return (found.len === 0 ? [{ m: '' }] : found.sols).map(({ m }) => {
        const len = readTurns(m).length;
        return { steps: [...steps, { step, m: rewritten(m, inverseOf(frame)), len }], total: total + len };
      });
    });
    chains = shortest(longer, width);
  }
  return chains;
}

function isReadable(scramble: string): boolean {
  try {
    readTurns(scramble);
    return true;
  } catch {
    // Such a scramble is answered with no chains.
    return false;
  }
}

export class ChainSolver {
  solve_chain(scramble: string, config: string): string {
    const options = { ...DEFAULTS, ...(JSON.parse(config) as Partial<typeof DEFAULTS>) };
    const found = isReadable(scramble) ? AXIS_CHOICES.flatMap((frame) => chainsIn(frame, scramble, options)) : [];
    const distinct = new Map(found.map((chain) => [JSON.stringify(chain), chain]));
    return JSON.stringify({ chains: shortest([...distinct.values()], options.cap) });
  }
}
