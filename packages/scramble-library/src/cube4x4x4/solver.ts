/** The heavy half of the 4x4x4 scramblers. Only a library that is handed it loads the search and its compiled code. */

import { ReductionSearch } from '@tavrinel/puzzle-math/cube4x4x4/reduction-search.ts';
import { scrambleToState } from '@tavrinel/puzzle-math/cube4x4x4/scramble-to-state.ts';
import { solvFacelet } from '../cube3x3x3/partial-state.ts';

let search: ReductionSearch | undefined;

/** A scramble to these 96 stickers, each move followed by a blank. */
export function genFacelet(facelets: string): string {
  // With solved centres phase 2 starts on a goal: if no path could lead through one, it would never end.
  search ??= new ReductionSearch({ axisOrder: [1, 0, 2], openGoalsFrom: 5 });
  return scrambleToState(facelets, search, solvFacelet)
    .map((move) => `${move} `)
    .join('');
}
