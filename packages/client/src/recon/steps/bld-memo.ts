/**
 * What a blindfolded solver memorises of a scramble: Speffz letters, traced from the buffers UFR and UF.
 *
 * The wide turns that end such scrambles move the centres. The solver turns the cube back before looking, and so do we.
 */
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { permutationParity } from '../../puzzles/cube/facelet-cubies.ts';
import { applyCubieMoves, parseCubieMoves, solvedCubieState } from '../../puzzles/cubie/cubie-state.ts';
import { rewriteRotationFree } from '../../puzzles/notation/rotation-free.ts';

export interface BldMemo {
  /** "KW Q". */
  readonly cornerPairs: string;
  readonly edgePairs: string;
  /** Of each piece that is only turned in its place, the letter at which its U or D colour shows. */
  readonly twistedCorners: readonly string[];
  readonly flippedEdges: readonly string[];
  readonly parity: boolean;
}

interface Lettering {
  readonly buffer: number;
  /** For each place the letters of its facelets, in the order in which twists and flips count them. */
  readonly places: readonly string[];
}

const BLD_LETTERS = Object.freeze({
  corners: { buffer: 0, places: 'CMJ DIF AER BQN VKP UGL XSH WOT'.split(' ') },
  edges: { buffer: 1, places: 'BM CI DE AQ VO UK XG WS JP LF RH TN'.split(' ') },
});

/** Each letter swaps the buffer with the piece at that facelet. A cycle that closes breaks into the first open place. */
function trace(
  { buffer, places }: Lettering,
  permutation: readonly number[],
  orientation: readonly number[],
): string[] {
  const [pieces, twists] = [[...permutation], [...orientation]];
  const sides = places[0]!.length;
  const firstOpen = () =>
    pieces.findIndex((piece, place) => place !== buffer && (piece !== place || twists[place] !== 0));
  const letters: string[] = [];
  for (let open = firstOpen(); open >= 0; open = firstOpen()) {
    const [piece, twist] = [pieces[buffer]!, twists[buffer]!];
    const [target, facelet] = piece === buffer ? [open, 0] : [piece, (sides - twist) % sides];
    letters.push(places[target]![facelet]!);
    [pieces[buffer], twists[buffer]] = [pieces[target]!, (twists[target]! - facelet + sides) % sides];
    [pieces[target], twists[target]] = [piece, (twist + facelet) % sides];
  }
  return letters;
}

export const traceBldCycles = ({ cp, co, ep, eo }: CubieState) => ({
  corners: trace(BLD_LETTERS.corners, cp, co),
  edges: trace(BLD_LETTERS.edges, ep, eo),
});

const turnedInPlace = ({ buffer, places }: Lettering, pieces: readonly number[], twists: readonly number[]): string[] =>
  places.flatMap((letters, place) =>
    place !== buffer && pieces[place] === place && twists[place] ? letters[twists[place]]! : [],
  );

const inPairs = (letters: readonly string[]): string => letters.join('').replace(/..(?=.)/g, '$& ');

/** Words that are no single moves are passed over. */
export function computeBldMemo(scramble: string): BldMemo {
  const moves = scramble.split(/\s+/).filter((word) => /^([URFDLB]w?|[urfdlbMESxyz])2?'?$/.test(word));
  const state = applyCubieMoves(solvedCubieState(), parseCubieMoves(rewriteRotationFree(moves.join(' '))!));
  const { corners, edges } = traceBldCycles(state);
  return {
    cornerPairs: inPairs(corners),
    edgePairs: inPairs(edges),
    twistedCorners: turnedInPlace(BLD_LETTERS.corners, state.cp, state.co),
    flippedEdges: turnedInPlace(BLD_LETTERS.edges, state.ep, state.eo),
    parity: permutationParity(state.cp) === 1,
  };
}
