/** The four F2L slots, and what the solvers of the cross family share. */
import { range, Y_FRAMES } from '../core/cube.ts';
import type { DepthTable } from '../core/depth-table.ts';
import { NONE, UNDECIDED } from '../core/lengths.ts';
import { FACE_TURNS } from '../core/moves.ts';
import { checkedIndex, findSolutions, type Goal, type Listing, type Probe, type Solutions } from '../core/search.ts';

const SLOT_NAMES = ['BL', 'BR', 'FR', 'FL'];
/** What brings each slot to FR. */
const SLOT_FRAMES = [2, 1, 0, 3].map((quarters) => Y_FRAMES[quarters]!);

/** Every choice of so many slots, or the one that `combo` names. */
export function slotSets(count: number, combo: string): number[][] {
  if (count === 0 || combo === '') {
    return range(16)
      .map((set) => range(4).filter((slot) => (set >> slot) & 1))
      .filter((slots) => slots.length === count);
  }
  const slots = combo.split(',').map((slot) => checkedIndex('slot', Number.parseInt(slot, 10), 4));
  if (slots.length !== count || new Set(slots).size !== count) throw new Error(`invalid combo: ${combo}`);
  return [slots.sort()];
}

export const slotProbes = (slots: readonly number[], tables: readonly DepthTable[], slack = 0): Probe[] =>
  tables.flatMap((table) => slots.map((slot) => ({ table, frame: SLOT_FRAMES[slot]!, slack })));

export const slotGoal = (slots: readonly number[], probes: Probe[]): Goal => ({
  probes,
  label: slots.map((slot) => SLOT_NAMES[slot]).join(' '),
  combo: slots.join(','),
});

/** The goal with edges oriented by `table`, once for each of the view's two upright axes. */
export const onEitherAxis = (goal: Goal, table: DepthTable, slack = 0): Goal[] => [
  { ...goal, probes: [{ table, slack }, ...goal.probes] },
  { ...goal, probes: [{ table, slack, frame: Y_FRAMES[1]! }, ...goal.probes], regrip: 'y' },
];

/** Five faces still reach every state, so such a search ends by itself; with fewer it might never. */
const NODES_WITH_FEW_FACES = 20_000_000;

/** Solutions in face turns: all of them, or those of a mask. */
export function solveSlots(
  scramble: string,
  view: number,
  goals: readonly Goal[],
  listing: Listing,
  mask?: number,
): Solutions {
  const moves = mask === undefined ? FACE_TURNS : BigInt(mask) & FACE_TURNS;
  const wholeFaces = range(6).filter((face) => ((moves >> BigInt(3 * face)) & 7n) === 7n).length;
  const restriction = wholeFaces < 5 ? { moves, budget: NODES_WITH_FEW_FACES } : { moves };
  const { len, sols, combo = '' } = findSolutions(scramble, view, goals, listing, restriction);
  return { len: len === UNDECIDED ? NONE : len, sols, combo };
}
