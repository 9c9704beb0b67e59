/** Moves of the 3x3x3 as texts: a scramble's state, a recorded solve written for people, turns seen from another side. */

import { CubieCube, rotMulI, rotMulM } from '@tavrinel/puzzle-math/library-cubie.ts';
import { getPreScramble, parseScramble } from '../parse-scramble.ts';
import { isPuzzle, type ScrambleRecord } from '../pictures/scramble-types.ts';
import type { LibraryProperties } from '../properties.ts';
import { getStepNames } from './step-progress.ts';

const faceNames = 'URFDLB';
const suffixes = " 2'";

/**
 * The cube after a scramble; nothing when it is another puzzle's. Its pieces are told relative to the centres, which
 * wide turns, slices and rotations carry along.
 */
export function getScrambledState(scramble: ScrambleRecord, asFacelets = false): CubieCube | string | undefined {
  if (!isPuzzle('333', scramble)) return undefined;
  const cube = new CubieCube();
  const turn = (face: number, layers: number, power: number) => {
    if (layers > 0) cube.selfMoveStr(`${faceNames[face]}${layers > 1 ? 'w' : ''}${suffixes[power - 1]}`);
    if (layers > 2) turn((face + 3) % 6, 1, 4 - power);
  };
  for (const [face, layers, power, inner = -1] of parseScramble(scramble[1] ?? '', faceNames)) {
    if (layers < 0) turn(face, 3, -power);
    else turn(face, Math.max(layers, inner), power);
    if (inner > 0) turn(face, Math.min(layers, inner) - 1, 4 - power);
  }
  return asFacelets ? cube.toFaceCube() : cube;
}

/** A face letter with a blank, "2" or "'", and when it was turned. */
export type TimedMove = readonly [move: string, milliseconds: number];

/** Opposite faces turned against each other within so many milliseconds were one turn of the slice. */
const sliceWindow = 100;
/** Whether the slice turns as much as each of U R F D L B, or the other way. */
const sliceSigns = [1, 1, -1, -1, -1, 1] as const;
/** Where each face of the frame comes from after a quarter turn of E, M and S. */
const frameTurns = [
  [0, 2, 4, 3, 5, 1],
  [5, 1, 0, 2, 4, 3],
  [4, 0, 2, 1, 3, 5],
] as const;

/**
 * Each step's moves as the solver made them, and their number.
 *
 * A cube reports faces by their centres. A slice turn carries those along, so what follows it, in later steps too, is
 * renamed to the faces as they are held.
 */
export function getPrettyMoves(steps: readonly (readonly TimedMove[])[]): [text: string, count: number][] {
  let frame = [0, 1, 2, 3, 4, 5];
  const read = ([move]: TimedMove) =>
    [frame.indexOf(faceNames.indexOf(move[0]!)), suffixes.indexOf(move[1] ?? ' ')] as const;

  return steps.map((moves) => {
    const written: [layer: number, power: number][] = [];
    const add = (layer: number, power: number) => {
      const total = written.at(-1)?.[0] === layer ? (written.pop()![1] + power + 1) % 4 : power;
      if (total < 3) written.push([layer, total]);
    };
    for (let i = 0; i < moves.length; i++) {
      const [move, next] = [moves[i]!, moves[i + 1]];
      const [face, power] = read(move);
      const partner = next && next[1] - move[1] <= sliceWindow ? read(next) : undefined;
      if (partner?.[0] !== (face + 3) % 6 || partner[1] + power !== 2) {
        add(face, power);
        continue;
      }
      const slicePower = (power - 1) * sliceSigns[face]! + 1;
      add(6 + (face % 3), slicePower);
      for (let quarter = 0; quarter <= slicePower; quarter++) frame = frameTurns[face % 3]!.map((from) => frame[from]!);
      i++;
    }
    return [written.map(([layer, power]) => `${'URFDLBEMS'[layer]}${suffixes[power]}`).join(''), written.length];
  });
}

export function getPrettyReconstruction(steps: readonly (readonly TimedMove[])[], method: string) {
  const names = getStepNames(method)?.reverse() ?? [];
  const pretty = getPrettyMoves(steps);
  const lines = pretty.map(
    ([text, count], i) => `${text.replaceAll(' ', '')}${names[i] ? ` // ${names[i]} ${count} move(s)` : ''}\n`,
  );
  return { prettySolve: lines.join(''), totalMoves: pretty.reduce((total, [, count]) => total + count, 0) };
}

export const moveSeq2str = (moves: readonly TimedMove[]): string =>
  moves.map(([move, time]) => `${move.trim()}@${time}`).join(' ');

/** How the cube is held after the moves that go before every scramble. */
export function getPreConj(properties: LibraryProperties): number {
  const cube = new CubieCube();
  for (const move of getPreScramble(properties).split(' ')) cube.selfMoveStr(move);
  return cube.ori;
}

/** Renames the faces of a text from a cube held in this way to one held upright, or with `inverse` back. */
export function getConjMoves(
  properties: LibraryProperties,
  text: string,
  inverse = false,
  orientation = getPreConj(properties),
): string {
  const turns = rotMulM[inverse ? rotMulI[0]![orientation]! : orientation]!;
  return text.replace(/[URFDLB]/g, (face) => faceNames[turns[3 * faceNames.indexOf(face)]! / 3]!);
}
