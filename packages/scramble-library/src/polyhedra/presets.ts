/** The polyhedral puzzles that have names: their cuts, their notation, and how they are drawn. */

import { col2std } from '../drawing.ts';
import { UDPOLY_RE } from '../environment.ts';
import type { LibraryProperties } from '../properties.ts';
import type { CutList, PolyParam } from './make-puzzle.ts';
import {
  cornerParser,
  crazyParser,
  type MoveParser,
  minxParser,
  octahedronParser,
  pyraminxParser,
  skewbParser,
} from './move-parsers.ts';

/** The families whose pictures are nets of these puzzles. */
export const udpolyre = new RegExp(`^(?:${UDPOLY_RE})$`);

export interface PuzzlePreset {
  polyParam: PolyParam;
  parser?: MoveParser;
  scale: number;
  pieceGap: number;
  /** For each face 0xRRGGBB. */
  colors: number[];
}

type PresetRow = Pick<PuzzlePreset, 'polyParam'> & Partial<PuzzlePreset>;

/** A plane that leaves the whole puzzle on its turning side: a rotation. */
const whole = -5;
const { sqrt } = Math;

const pyraminx = (...cuts: number[]): PresetRow => ({
  polyParam: [4, [], [], [whole, ...cuts]],
  parser: pyraminxParser,
  scale: 0.51,
  pieceGap: 0.14,
});
const octahedron = (...cuts: number[]): PresetRow => ({
  polyParam: [8, [whole, ...cuts], [], [whole]],
  parser: octahedronParser,
});
const minx = (...depths: number[]): PresetRow => ({
  polyParam: [12, [whole, ...depths.flatMap((depth) => [depth, -depth])]],
  parser: minxParser,
  scale: 1.18,
  pieceGap: 0.05,
});
const helicopter = (faces: CutList, edges: CutList, corners: CutList): PresetRow => ({
  polyParam: [6, [whole, ...faces], [whole, ...edges], [whole, ...corners]],
  pieceGap: 0.05,
});
const cornerTurning = (cut: number, parser: MoveParser): PresetRow => ({
  polyParam: [6, [whole], [], [whole, cut]],
  parser,
});
const cube = (size: number): PresetRow => ({
  polyParam: [6, [whole, ...Array.from({ length: size >> 1 }, (_, i) => (size - 2 * (i + 1)) / size)]],
});

const presets = new Map<string, PresetRow>([
  ['pyr', pyraminx(5 / 3, 1 / 3)],
  ['mpyr', pyraminx(2, 1, 0)],
  ['fto', octahedron(1 / 3, -1 / 3)],
  ['dmd', octahedron(0)],
  ['klm', minx(0.57)],
  ['mgm', minx(0.72)],
  ['giga', minx(0.83, 0.66)],
  ['prc', minx(0.4472136)],
  ['heli', helicopter([], [sqrt(0.5)], [])],
  ['helicv', helicopter([], [[2 * sqrt(2), -sqrt(5)]], [])],
  ['heli2x2', helicopter([0], [[sqrt(2), -0.6]], [[sqrt(3), -0.7]])],
  ['crz3a', { polyParam: [6, [whole, 0.3333, [1, 0.75]], [], [], [0, [1, 2]]], parser: crazyParser }],
  ['redi', cornerTurning(0.85, cornerParser)],
  ['dino', cornerTurning(sqrt(1 / 3), cornerParser)],
  ['skb', cornerTurning(0, skewbParser)],
  ['ctico', { polyParam: [20, [], [], [whole, 0]] }],
]);

/** By the number of faces: the property that holds the colours, and which of them each face has. */
const colourSources = new Map<number | undefined, readonly [property: string, faceMap: readonly number[]]>([
  [4, ['colpyr', [3, 1, 2, 0]]],
  [6, ['colcube', [3, 4, 5, 0, 1, 2]]],
  [8, ['colfto', [0, 3, 1, 2, 6, 7, 5, 4]]],
  [12, ['colmgm', [0, 2, 1, 5, 4, 3, 11, 9, 8, 7, 6, 10]]],
  [20, ['colico', Array.from({ length: 20 }, (_, face) => face)]],
]);

/** Without properties there are no colours. A scale that `target` already has is multiplied by the puzzle's. */
export function getFamousPuzzle(
  name: string,
  properties?: LibraryProperties,
  target: Partial<PuzzlePreset> = {},
): PuzzlePreset | undefined {
  const row = /^(\d)\1\1$/.test(name) ? cube(Number(name[0])) : presets.get(name);
  if (!row) return undefined;
  const [property, faceMap] = colourSources.get(row.polyParam[0])!;
  const colors = col2std(properties?.getProp<string>(property), faceMap);
  return Object.assign(target, { pieceGap: 0.075, ...row, scale: (target.scale ?? 1) * (row.scale ?? 1), colors });
}
