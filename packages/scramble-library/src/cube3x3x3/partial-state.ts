/**
 * Scrambles of the 3x3x3 to a state that is given in part: some pieces stand still, chance places the others.
 *
 * Every 3x3x3 scramble comes from here; a full random state is one where nothing is given. Draws are made in a fixed
 * order, so that a seed always gives the same scramble.
 */

import { INVERSE_SOLUTION, Search } from '@tavrinel/puzzle-math/cube3x3x3/twophase.ts';
import { CubieCube, moveCube } from '@tavrinel/puzzle-math/library-cubie.ts';
import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { getNParity, getNPerm } from '@tavrinel/puzzle-math/permutations.ts';

/**
 * Which piece, or which flip or twist, each place has. As a number: a hexadecimal digit for each place, the last for
 * place 0, F where chance decides. As a list: −1 where it does.
 */
export type PieceMask = number | readonly number[];

/** Places are those of `CubieCube`. */
export interface PartialState {
  /** Edge pieces, and their flips. */
  readonly ep: PieceMask;
  readonly eo: PieceMask;
  /** Corner pieces, and their twists. */
  readonly cp: PieceMask;
  readonly co: PieceMask;
}

/** Face turns, one of which is drawn: 3·face + quarter turns − 1, faces U R F D L B. */
export type MoveLists = readonly (readonly number[])[];

export const emptysuff: MoveLists = [[]];
/** No turn of U, or one, two or three quarters. */
export const aufsuff: MoveLists = [[], [0], [1], [2]];
/** R and L turned against each other; with the rotation of `rlappsuff` after the scramble, a turn of the middle slice. */
export const rlpresuff: MoveLists = [[], [3, 14], [4, 13], [5, 12]];
export const rlappsuff = ['', "x'", 'x2', 'x'] as const;

export interface PartialStateOptions {
  /** Which faces the given pieces may lie on: 1 turns the state about U–D, 2 may turn it over too, 6 any way. */
  readonly neut?: number | undefined;
  /** Turns after the drawn state, and before it. */
  readonly rndapp?: MoveLists;
  readonly rndpre?: MoveLists;
  /** The axis (0 U–D, 1 R–L, 2 F–B) that the scramble's first move, or its last, must avoid. */
  readonly firstAxisFilter?: number;
  readonly lastAxisFilter?: number;
}

export const anyEdges = 0xffffffffffff;
export const anyCorners = 0xffffffff;
export const solvedEdges = 0xba9876543210;
export const solvedCorners = 0x76543210;

/** How many ways of holding the cube each colour neutrality chooses from. */
const waysToHold = [1, 4, 8, 1, 1, 1, 24];

const anyParity = -1;

export function getAnyScramble(random: RandomSource, state: PartialState, options: PartialStateOptions = {}): string {
  const { rn, rndEl } = random;
  const { neut, rndapp = emptysuff, rndpre = emptysuff, firstAxisFilter, lastAxisFilter } = options;
  const given = {
    ep: parseMask(state.ep, 12),
    eo: parseMask(state.eo, 12),
    cp: parseMask(state.cp, 8),
    co: parseMask(state.co, 8),
  };
  for (;;) {
    const ep = [...given.ep];
    const eo = [...given.eo];
    const cp = [...given.cp];
    const co = [...given.co];
    const flips = fixOri(rn, eo, 2);
    const twists = fixOri(rn, co, 3);
    // A single free piece has one place to go and no say in the parity.
    if (freeCount(ep) === 1) fixPerm(rn, ep, anyParity);
    if (freeCount(cp) === 1) fixPerm(rn, cp, anyParity);
    let edges: number;
    let corners: number;
    if (freeCount(cp) === 0) {
      corners = getNPerm(cp, 8);
      edges = freeCount(ep) === 0 ? getNPerm(ep, 12) : fixPerm(rn, ep, getNParity(corners, 8));
    } else {
      edges = freeCount(ep) === 0 ? getNPerm(ep, 12) : fixPerm(rn, ep, anyParity);
      corners = fixPerm(rn, cp, getNParity(edges, 12));
    }
    if (edges === 0 && corners === 0 && flips === 0 && twists === 0) continue;

    const before = rndEl(rndpre);
    const after = rndEl(rndapp);
    let cube = new CubieCube().init(
      cp.map((piece, place) => co[place]! * 8 + piece),
      ep.map((piece, place) => piece * 2 + eo[place]!),
    );
    for (const move of before) cube = product(moveCube[move]!, cube);
    for (const move of after) cube = product(cube, moveCube[move]!);
    if (neut) cube.selfConj(rn(waysToHold[neut] ?? 1));

    // A scramble is a solution read backwards: its first move is the solution's last.
    const text = ask(cube.toFaceCube(), INVERSE_SOLUTION, lastAxisFilter, firstAxisFilter);
    if (text.length > 3) return text.replace(/ +/g, ' ');
  }
}

/** A scramble that brings a solved cube to these 54 stickers. */
export const genFacelet = (facelets: string) => ask(facelets, INVERSE_SOLUTION);
export const solvFacelet = (facelets: string) => ask(facelets, 0);

let search: Search | undefined;
function ask(facelets: string, verbose: number, firstAxisFilter?: number, lastAxisFilter?: number): string {
  search ??= new Search();
  const text = search.solution(facelets, 21, 1e9, 50, verbose, firstAxisFilter, lastAxisFilter);
  if (text.startsWith('Error')) throw new Error(`no 3x3x3 solution: ${text}`);
  return text;
}

function product(first: CubieCube, second: CubieCube): CubieCube {
  const prod = new CubieCube();
  CubieCube.CubeMult(first, second, prod);
  return prod;
}

/** Masks reach 48 bits, beyond what shifts can take apart. */
function parseMask(mask: PieceMask, length: number): readonly number[] {
  if (typeof mask !== 'number') return mask;
  let rest = mask;
  return Array.from({ length }, () => {
    const digit = rest % 16;
    rest = Math.floor(rest / 16);
    return digit === 15 ? -1 : digit;
  });
}

const freeCount = (list: readonly number[]) => list.filter((entry) => entry < 0).length;

/** Draws the free orientations; the last one completes the sum. Gives their number, the first as highest digit. */
function fixOri(rn: RandomSource['rn'], list: number[], base: number): number {
  let free = freeCount(list);
  let sum = list.reduce((total, entry) => total + Math.max(0, entry), 0);
  let index = 0;
  for (let i = 0; i < list.length; i++) {
    if (list[i]! < 0) {
      list[i] = --free === 0 ? (16 * base - sum) % base : rn(base);
      sum += list[i]!;
    }
    if (i < list.length - 1) index = index * base + list[i]!;
  }
  return index;
}

/** Draws the free pieces, swapping the last two if the parity asks for it; gives the permutation's rank. */
function fixPerm(rn: RandomSource['rn'], list: number[], parity: number): number {
  const left = list.map((_, piece) => piece).filter((piece) => !list.includes(piece));
  const free = list.flatMap((entry, place) => (entry < 0 ? [place] : []));
  for (const place of free) [list[place]] = left.splice(rn(left.length), 1) as [number];
  if (getNParity(getNPerm(list), list.length) === 1 - parity) {
    const [a, b] = free.slice(-2) as [number, number];
    [list[a], list[b]] = [list[b]!, list[a]!];
  }
  return getNPerm(list);
}

const yTurns = ['', 'y', 'y2', "y'"];
const xzTurns = ['', 'x', 'x2', "x'", 'z', "z'"];

/** The stickers of a solved cube in each of the 24 ways to hold it. */
let normTrans: number[][] | undefined;

/** Turns a cube's stickers until its centres read U R F D L B; adds what turns them back to `toAppend`. */
export function normOrient(facelets: string, toAppend: string[]): string {
  normTrans ??= Array.from({ length: 24 }, (_, i) => {
    const cube = new CubieCube();
    cube.selfMoveStr(yTurns[i % 4]!);
    cube.selfMoveStr(xzTurns[i >> 2]!);
    return cube.toPerm(undefined, undefined, undefined, true);
  });
  const way = normTrans.findIndex((stickers) =>
    [...'URFDLB'].every((face, j) => facelets[stickers[9 * j + 4]!] === face),
  );
  if (way < 0) return facelets;
  for (const turn of [xzTurns[way >> 2]!, yTurns[way % 4]!]) {
    if (turn) toAppend.push(turn.endsWith('2') ? turn : turn.endsWith("'") ? `${turn[0]} ` : `${turn}'`);
  }
  return normTrans[way]!.map((sticker) => facelets[sticker]).join('');
}
