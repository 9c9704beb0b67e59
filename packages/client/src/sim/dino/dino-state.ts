/** The Dino Cube: twelve edges and nothing else. A move carries the three round one corner. */
import { type CornerMove, cycled, ownSlots } from '../toolbox/move-words.ts';

export const DINO_EDGES: readonly string[] = 'DB LB DL DF LF UL UB RB DR UF RF UR'.split(' ');

/** For each of `CUBE_CORNERS`, in the order in which a primed move carries them round. */
// biome-ignore format: one line
export const DINO_CYCLES: readonly (readonly number[])[] = [
  [0, 2, 1], [2, 3, 4], [1, 5, 6], [4, 9, 5], [0, 7, 8], [3, 8, 10], [6, 11, 7], [9, 10, 11],
];

export const dinoSolvedPerm = (): number[] => ownSlots(DINO_EDGES.length);

export const applyDinoMove = (perm: readonly number[], { corner, dir }: CornerMove): number[] =>
  cycled(perm, DINO_CYCLES[corner]!, dir);
