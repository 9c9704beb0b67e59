/** The Rex Cube. Every face has a centre, four petals and four edges; a move carries fifteen pieces round a corner. */
import { type CornerMove, cycled, isInOwnSlots, ownSlots } from '../toolbox/move-words.ts';

export const REX_KINDS = ['centers', 'petals', 'edges'] as const;
export type RexKind = (typeof REX_KINDS)[number];
export type RexState = Readonly<Record<RexKind, readonly number[]>>;

export const REX_FACES = 'UDFBLR';
export const REX_EDGES: readonly string[] = 'DB DF UB UF LB RB LF RF DL UL DR UR'.split(' ');

/** For each of `CUBE_CORNERS`, in the order in which a primed move carries them round. Petals count four to a face. */
// biome-ignore format: one corner a line
export const REX_CYCLES: readonly Readonly<Record<RexKind, readonly (readonly number[])[]>>[] = [
  { centers: [[1, 4, 3]], edges: [[0, 8, 4]], petals: [[4, 16, 12], [5, 18, 14], [6, 17, 13]] },
  { centers: [[1, 2, 4]], edges: [[1, 6, 8]], petals: [[4, 10, 19], [5, 8, 17], [7, 9, 16]] },
  { centers: [[0, 3, 4]], edges: [[2, 4, 9]], petals: [[0, 13, 18], [1, 15, 16], [2, 12, 19]] },
  { centers: [[0, 4, 2]], edges: [[3, 9, 6]], petals: [[0, 17, 11], [1, 19, 9], [3, 18, 8]] },
  { centers: [[1, 3, 5]], edges: [[0, 5, 10]], petals: [[4, 15, 21], [6, 14, 20], [7, 12, 22]] },
  { centers: [[1, 5, 2]], edges: [[1, 10, 7]], petals: [[5, 20, 11], [6, 23, 8], [7, 21, 10]] },
  { centers: [[0, 5, 3]], edges: [[2, 11, 5]], petals: [[0, 23, 14], [2, 22, 15], [3, 20, 13]] },
  { centers: [[0, 2, 5]], edges: [[3, 7, 11]], petals: [[1, 10, 22], [2, 9, 21], [3, 11, 23]] },
];

export const rexSolvedState = (): RexState => ({ centers: ownSlots(6), petals: ownSlots(24), edges: ownSlots(12) });

/** The petals of one face look alike. */
export const isRexSolved = ({ centers, petals, edges }: RexState): boolean =>
  isInOwnSlots(centers) && isInOwnSlots(edges) && petals.every((petal, slot) => petal >> 2 === slot >> 2);

export function applyRexMove(state: RexState, { corner, dir }: CornerMove): RexState {
  const after = (kind: RexKind) =>
    REX_CYCLES[corner]![kind].reduce((slots, cycle) => cycled(slots, cycle, dir), state[kind]);
  return { centers: after('centers'), petals: after('petals'), edges: after('edges') };
}
