/** How much of a megaminx a scramble leaves in place. */
import { minx } from '@tavrinel/puzzle-math/minx.ts';

export interface MegaminxStats {
  solvedPercent: number;
  misplaced: number;
  total: number;
}

const [U, R, L] = [0, 1, 3];
const [LAYER, ALL_BUT_LAYER] = [0, 2];

/** Fifths are clockwise as the face is seen. A block turns about the face that it leaves standing. */
// biome-ignore format: one turn a row
const turns: ReadonlyMap<string, readonly [face: number, fifths: number, part: number]> = new Map([
  ['U', [U, 1, LAYER]], ["U'", [U, -1, LAYER]], ['U2', [U, 2, LAYER]], ["U2'", [U, -2, LAYER]],
  ['R++', [L, -2, ALL_BUT_LAYER]], ['R--', [L, 2, ALL_BUT_LAYER]],
  ['D++', [U, -2, ALL_BUT_LAYER]], ['D--', [U, 2, ALL_BUT_LAYER]],
  ['L++', [R, -2, ALL_BUT_LAYER]], ['L--', [R, 2, ALL_BUT_LAYER]],
]);

const solved: readonly number[] = Array.from({ length: 12 * 11 }, (_, place) => Math.floor(place / 11));

/** Words that are no moves are passed over. */
export function megaminxSolvedStats(scramble: string): MegaminxStats {
  const stickers = [...solved];
  for (const word of scramble.split(/\s+/)) {
    const turn = turns.get(word);
    if (turn) minx.doMove(stickers, ...turn);
  }
  const total = solved.length;
  const misplaced = stickers.filter((face, place) => face !== solved[place]).length;
  return { solvedPercent: Math.round(((total - misplaced) / total) * 100), misplaced, total };
}
