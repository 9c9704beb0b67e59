/** A scramble that leads to a given 4x4x4: it is reduced, finished as a 3x3x3, and the solution read backwards. */
import { fromFacelet, type Pieces, to333Facelet, toFacelet } from './facelets.ts';
import { FullCube } from './full-cube.ts';
import { moveNames } from './moves.ts';
import type { ReductionSearch } from './reduction-search.ts';
import { scrambleMoves } from './solver.ts';

const faceNames = 'URFDLB';

/** The search numbers a colour as the four places where it is at home. */
const cubeOf = ({ centers, wings, cp, co }: Pieces) =>
  FullCube.of(
    Uint8Array.from(centers, (piece) => piece >> 2),
    Uint8Array.from(wings),
    { cp: Uint8Array.from(cp), co: Uint8Array.from(co) },
  );

const piecesOf = ({ center, edge, corner }: FullCube): Pieces => ({
  centers: Array.from(center, (colour) => colour << 2),
  wings: [...edge],
  cp: [...corner.cp],
  co: [...corner.co],
});

/**
 * The moves that lead from solved to these 96 letters, up to a turn of the whole cube.
 *
 * `solve3x3x3` is given 54 letters whose centres may stand any way up, and answers with face turns between blanks.
 */
export function scrambleToState(
  facelets: string,
  search: ReductionSearch,
  solve3x3x3: (facelets: string) => string,
): string[] {
  const { pieces, code } = fromFacelet([...facelets].map((letter) => faceNames.indexOf(letter)));
  if (code !== 0) throw new Error(`[scramble 444] State Check Error! ${code} ${facelets}`);
  const cube = search.reduce(cubeOf(pieces));
  const colours = toFacelet(piecesOf(cube));
  const reduced = to333Facelet(colours);
  if (!reduced) throw new Error(`[scramble 444] Reduction Error! ${colours.join('')}`);
  const finish = solve3x3x3(reduced.map((colour) => faceNames[colour]).join(''));
  for (const turn of finish.match(/\S+/g) ?? []) {
    if (!/^[URFDLB][2']?$/.test(turn)) throw new Error(`no 3x3x3 solution: ${finish}`);
    cube.push(moveNames.indexOf(turn));
  }
  return merged(scrambleMoves(cube)).map((move) => moveNames[move]!);
}

/** Each run of moves about one axis becomes at most one turn of the near face, the far face and the wide layer. */
function merged(moves: readonly number[]): number[] {
  const runs: { axis: number; quarters: number[] }[] = [];
  for (const move of moves) {
    const axis = Math.floor(move / 3) % 3;
    if (runs.at(-1)?.axis !== axis) runs.push({ axis, quarters: [0, 0, 0] });
    runs.at(-1)!.quarters[Math.floor(move / 9)]! += (move % 3) + 1;
  }
  return runs.flatMap(({ axis, quarters }) =>
    quarters.flatMap((total, layer) => (total % 4 ? [9 * layer + 3 * axis + (total % 4) - 1] : [])),
  );
}
