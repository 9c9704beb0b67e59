/** The server reads face turns only, and a drill's scramble may hold wide turns, slices and rotations. */
import { Alg } from '@tavrinel/vortal/notation/alg.ts';

const isPlain = (scramble: string) => scramble.split(' ').every((token) => /^[URFDLB][2']?$/.test(token));

export const inverseOf = (solution: string | Alg): string =>
  new Alg(solution).invert().toString().replaceAll("2'", '2');

/** The same case as it is held after the scramble, with the centres at home; empty for a solved cube. */
async function toPlainFaceTurnScramble(scramble: string): Promise<string> {
  const [{ experimental3x3x3KPuzzle: cube }, { wholeCubeRotations }, { experimentalSolve3x3x3IgnoringCenters }] =
    await Promise.all([
      import('@tavrinel/vortal/puzzles/cube3x3x3.ts'),
      import('@tavrinel/vortal/puzzles/cube-rotations.ts'),
      import('@tavrinel/vortal/search/search-client.ts'),
    ]);
  for (const rotation of wholeCubeRotations(cube)) {
    const state = cube.defaultPattern().applyTransformation(rotation).applyAlg(scramble);
    if (state.patternData.CENTERS?.pieces.every((piece, place) => piece === place))
      return inverseOf(await experimentalSolve3x3x3IgnoringCenters(state));
  }
  return '';
}

export async function toPlainHtm333(scramble: string): Promise<string> {
  const text = scramble.replace(/\s+/g, ' ').trim();
  const plain = isPlain(text) ? text : await toPlainFaceTurnScramble(text);
  if (!isPlain(plain)) throw new Error('could not convert 3x3 scramble to plain HTM');
  return plain;
}
