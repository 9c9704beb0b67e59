/**
 * The cross family in any choice of face turns, wide turns, slices and rotations. A solution leaves the cross on the
 * bottom; its slots are those of the view, before any of its moves.
 */
import { ALL_TURNS } from '../core/cube.ts';
import { DepthTable, type Step, stepsOf } from '../core/depth-table.ts';
import { NONE, UNDECIDED } from '../core/lengths.ts';
import { MOVES, SLICES } from '../core/moves.ts';
import {
  checkedIndex,
  findSolutions,
  LENGTH_ONLY,
  type Listing,
  type OnSolution,
  type Solutions,
  sixViews,
} from '../core/search.ts';
import { crossTable, LIGHT_SLOT_TABLES, lightSlotTables } from './cross-tables.ts';
import { slotProbes, slotSets } from './slots.ts';

/** About a second of search for each view. */
const NODES = 3_000_000;

/** A slice is two face turns in one move: tables that count face turns would promise too much. */
const steps = [
  ...stepsOf(ALL_TURNS),
  ...MOVES.filter(({ turns }) => turns.length === 2).map(({ turns }): Step => [turns[0]!, turns[1]!]),
];
const WITH_SLICES = {
  cross: new DepthTable(crossTable.rows, crossTable.columns, { steps }),
  slot: lightSlotTables({ steps }),
};
const WITHOUT_SLICES = { cross: crossTable, slot: LIGHT_SLOT_TABLES };

type Limits = readonly [lo: number, hi: number, maxRot: number];

function find(
  scramble: string,
  face: number,
  [lo, hi, maxRot]: Limits,
  pairs: number,
  combo: string,
  listing: Listing,
): Solutions {
  const moves = BigInt.asUintN(MOVES.length, (BigInt(hi >>> 0) << 32n) | BigInt(lo >>> 0));
  const { cross, slot } = moves & SLICES ? WITH_SLICES : WITHOUT_SLICES;
  const goals = slotSets(checkedIndex('k', pairs, 5), combo).map((slots) => ({
    probes: [{ table: cross }, ...slotProbes(slots, slot)],
    label: '',
  }));
  return findSolutions(scramble, face, goals, listing, { moves, maxRotations: maxRot, budget: NODES });
}

const listed = ({ len, sols }: Solutions) => JSON.stringify({ len: len === UNDECIDED ? NONE : len, sols });

export class CrossRestrictSolver {
  /** One shortest solution, without the view's rotation, so that its tokens count its moves; empty when there is none. */
  solve_cross_restricted(scramble: string, face: number, lo: number, hi: number, maxRot: number): string {
    const { len, sols } = find(scramble, face, [lo, hi, maxRot], 0, '', { extra: 0, cap: 1 });
    return sols[0]?.m.split(' ').slice(-len).join(' ') ?? '';
  }

  solve_cross_restricted_moves(
    scramble: string,
    face: number,
    lo: number,
    hi: number,
    maxRot: number,
    extra: number,
    cap: number,
  ): string {
    return listed(find(scramble, face, [lo, hi, maxRot], 0, '', { extra, cap }));
  }
}

export class XCrossRestrictSolver {
  /** Read as signed numbers, none is −1 and undecided −2. */
  solve_xcross_restricted_grid(scramble: string, lo: number, hi: number, maxRot: number, k: number): string {
    const lengths = sixViews((face) => find(scramble, face, [lo, hi, maxRot], k, '', LENGTH_ONLY).len);
    return JSON.stringify([...new Int32Array(lengths)]);
  }

  solve_xcross_restricted_moves(
    scramble: string,
    face: number,
    lo: number,
    hi: number,
    maxRot: number,
    extra: number,
    cap: number,
    k: number,
    combo: string,
    onSolution?: OnSolution,
  ): string {
    return listed(find(scramble, face, [lo, hi, maxRot], k, combo, { extra, cap, onSolution }));
  }
}
