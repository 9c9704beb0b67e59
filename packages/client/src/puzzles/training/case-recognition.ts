/**
 * Names the OLL or PLL case that a 3x3x3 shows on top. Only the top layer is looked at, and colours only through
 * the centres. The signatures of the cases are taken when first needed, by undoing each case's algorithm.
 */
import {
  applyMoves,
  type FaceletCube,
  faceletCubeFromScramble,
  parseMoveTokens,
  solvedFaceletCube,
} from '../cube/facelet-cube.ts';
import { invertAlgText } from '../notation/invert-alg-text.ts';
import { OLL_CASES, PLL_CASES } from './oll-pll-cases.ts';

export interface CaseRecognition {
  /** "OLL 27", "T", or "skip". */
  readonly case: string;
  /** The fewest clockwise turns of U that show the case as it is registered. */
  readonly auf: number;
}

type CasesBySignature = ReadonlyMap<number, string>;

const SIDES = ['F', 'R', 'B', 'L'] as const;
const CENTER = 4;
const turnOfU = parseMoveTokens('U');

const topRows = (cube: FaceletCube) => SIDES.flatMap((side) => cube[side].slice(0, 3));
const isTopOneColor = ({ U }: FaceletCube) => U.every((color) => color === U[CENTER]);

/** A bit for each sticker of the top layer that shows the top colour. */
const ollSignature = (cube: FaceletCube): number =>
  [...cube.U, ...topRows(cube)].reduce((bits, color, index) => bits | (Number(color === cube.U[CENTER]) << index), 0);

/** Two bits for each side sticker of the top layer, naming the side of its colour; -1 when one has no side's. */
function pllSignature(cube: FaceletCube): number {
  const sides = topRows(cube).map((color) => SIDES.findIndex((side) => cube[side][CENTER] === color));
  return sides.includes(-1) ? -1 : sides.reduce((bits, side, index) => bits | (side << (2 * index)), 0);
}

const buildOllSignatureTable = (): CasesBySignature =>
  new Map(
    OLL_CASES.map(({ id, solutionAlg }) => [ollSignature(faceletCubeFromScramble(3, invertAlgText(solutionAlg))), id]),
  );

/** Every case four times: its algorithm may leave the layer turned any way. */
function buildPllSignatureTable(): CasesBySignature {
  const table = new Map<number, string>();
  for (const { id, solutionAlg } of [{ id: 'skip', solutionAlg: '' }, ...PLL_CASES]) {
    const setUp = parseMoveTokens(invertAlgText(solutionAlg));
    for (let turns = 0, cube = solvedFaceletCube(3); turns < 4; turns++, cube = applyMoves(cube, 3, turnOfU))
      table.set(pllSignature(applyMoves(cube, 3, setUp)), id);
  }
  return table;
}

let ollSignatureMap: CasesBySignature | undefined;
let pllSignatureMap: CasesBySignature | undefined;

function findCase(
  cube: FaceletCube,
  signatureOf: (cube: FaceletCube) => number,
  cases: CasesBySignature,
): CaseRecognition | undefined {
  for (let auf = 0, turned = cube; auf < 4; auf++, turned = applyMoves(turned, 3, turnOfU)) {
    const found = cases.get(signatureOf(turned));
    if (found) return { case: found, auf };
  }
  return undefined;
}

export function recognizeOllCase(cube: FaceletCube): CaseRecognition | undefined {
  if (isTopOneColor(cube)) return { case: 'skip', auf: 0 };
  ollSignatureMap ??= buildOllSignatureTable();
  return findCase(cube, ollSignature, ollSignatureMap);
}

/** Nothing while the top face is not of one colour. */
export function recognizePllCase(cube: FaceletCube): CaseRecognition | undefined {
  if (!isTopOneColor(cube)) return undefined;
  pllSignatureMap ??= buildPllSignatureTable();
  return findCase(cube, pllSignature, pllSignatureMap);
}
