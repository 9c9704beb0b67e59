/** Which moves each random-move scramble draws from. A group holds the moves of one axis. */

import type { MoveSlot } from './registry.ts';

export const cubeSuffixes = ['', '2', "'"] as const;
export const minxSuffixes = ['', '2', "'", "2'"] as const;
const primes = ['', "'"] as const;
const gearSuffixes = ['', '2', '3', '4', '5', '6', "'", "2'", "3'", "4'", "5'"] as const;

type MoveGroups = readonly (readonly MoveSlot[])[];

/** Groups parted by semicolons, moves by blanks, and moves of which one is drawn by slashes. */
function groups(text: string): MoveGroups {
  return text.split('; ').map((group) => group.split(' ').map((slot) => (slot.includes('/') ? slot.split('/') : slot)));
}

/** Layers given for the U-D axis, and the same for R-L and F-B. */
function cubeAxes(layers: string): MoveGroups {
  return ['UDud', 'RLrl', 'FBfb'].map((names) =>
    layers.replace(/[UDud]/g, (name) => names['UDud'.indexOf(name)]!).split(' '),
  );
}

/** The same, with layer depths as the superscripts of a printed page. */
function printedAxes(layers: string): MoveGroups {
  return cubeAxes(layers).map((group) =>
    group.map((slot) => (slot as string).replace('²', '&sup2;').replace('³', '&sup3;')),
  );
}

export const moveGroups: Readonly<Record<string, readonly [groups: MoveGroups, suffixes?: readonly string[]]>> = {
  '111': [groups('x; y; z'), cubeSuffixes],
  '2223': [groups('U; R; F'), cubeSuffixes],
  '2226': [groups('U/D; R/L; F/B'), cubeSuffixes],
  '333o': [cubeAxes('U D'), cubeSuffixes],
  '334': [groups("U/U'/U2 u/u'/u2; R2/L2/M2; F2/B2/S2")],
  '336': [groups("U/U'/U2 u/u'/u2 3u/3u2/3u'; R2/L2/M2; F2/B2/S2")],
  '888': [cubeAxes('U D u d 3u 3d 4u'), cubeSuffixes],
  '999': [cubeAxes('U D u d 3u 3d 4u 4d'), cubeSuffixes],
  '101010': [cubeAxes('U D u d 3u 3d 4u 4d 5u'), cubeSuffixes],
  '111111': [cubeAxes('U D u d 3u 3d 4u 4d 5u 5d'), cubeSuffixes],
  '444': [cubeAxes('U D u'), cubeSuffixes],
  '444m': [cubeAxes('U D Uw'), cubeSuffixes],
  '555': [cubeAxes('U D u d'), cubeSuffixes],
  '555wca': [cubeAxes('U D Uw Dw'), cubeSuffixes],
  '666p': [cubeAxes('U D 2U 2D 3U'), cubeSuffixes],
  '666wca': [cubeAxes('U D Uw Dw 3Uw'), cubeSuffixes],
  '666s': [printedAxes('U D U² D² U³'), cubeSuffixes],
  '666si': [cubeAxes('U D u d 3u'), cubeSuffixes],
  '777p': [cubeAxes('U D 2U 2D 3U 3D'), cubeSuffixes],
  '777wca': [cubeAxes('U D Uw Dw 3Uw 3Dw'), cubeSuffixes],
  '777s': [printedAxes('U D U² D² U³ D³'), cubeSuffixes],
  '777si': [cubeAxes('U D u d 3u 3d'), cubeSuffixes],
  crz3a: [cubeAxes('U D'), cubeSuffixes],
  cm3: [groups('U</U>/U2 E</E>/E2 D</D>/D2; R^/Rv/R2 M^/Mv/M2 L^/Lv/L2')],
  cm2: [groups('U</U>/U2 D</D>/D2; R^/Rv/R2 L^/Lv/L2')],
  '233': [groups("U/U'/U2; R2 L2; F2 B2")],
  fto: [groups('U D; F B; L BR; R BL'), primes],
  gear: [groups('U; R; F'), gearSuffixes],
  sfl: [groups('R L; U D'), cubeSuffixes],
  ufo: [groups("A; B; C; U/U'/U2'/U2/U3")],
  RrUu: [groups('U u; R r'), cubeSuffixes],
  minx2g: [groups('U; R'), minxSuffixes],
  lsll: [[[["R U R'", "R U2 R'", "R U' R'"]], [["F' U F", "F' U2 F", "F' U' F"]], [['U', 'U2', "U'"]]]],
  prco: [groups('F B; U D; L DBR; R DBL; BL DR; BR DL'), minxSuffixes],
  skb: [groups('R; L; B; U'), primes],
  ivy: [groups('R; L; D; B'), primes],
  '112': [groups('R; R'), cubeSuffixes],
};

/** Lines of one scramble are parted by the mark that `toTxt` turns into a line break. */
const lines = (...texts: string[]) => texts.join('\\n');
const key = (name: string) => `\${${name}}`;
const keyWithLength = (name: string, length: number | string) => `\${["${name}",${length}]}`;
/** One of these texts, drawn. */
const oneOf = (...texts: string[]) => `#{[[""]],${JSON.stringify(texts)},1}`;

const outerTurns = (face: string) => [face, `${face}'`, `${face}2`];
/** An outer turn, an inner turn, or both. */
const twoLayerTurns = (face: string) => {
  const outer = outerTurns(face);
  const inner = outerTurns(face.toLowerCase());
  return [...outer, ...inner, ...outer.flatMap((first) => inner.map((second) => `${first} ${second}`))];
};
const domino = (turns: (face: string) => string[]) =>
  `#{${JSON.stringify([
    [turns('U'), turns('D')],
    ['R2', 'L2'],
    ['F2', 'B2'],
  ])},0,%l} / ${key('333')}`;

/** Scrambles made of others; %l stands for the length asked for, %c for the cube suffixes. */
export const scrambleTemplates: Readonly<Record<string, string>> = {
  sia113: '#{[["U","u"],["R","r"]],%c,%l} z2 #{[["U","u"],["R","r"]],%c,%l}',
  sia123: '#{[["U"],["R","r"]],%c,%l} z2 #{[["U"],["R","r"]],%c,%l}',
  sia222: '#{[["U"],["R"],["F"]],%c,%l} z2 y #{[["U"],["R"],["F"]],%c,%l}',
  '335': domino(outerTurns),
  '337': domino(twoLayerTurns),
  r234: lines(`2) ${key('222so')}`, `3) ${key('333')}`, `4) ${keyWithLength('444', 40)}`),
  r2345: lines(key('r234'), `5) ${keyWithLength('555', 60)}`),
  r23456: lines(key('r2345'), `6) ${keyWithLength('666p', 80)}`),
  r234567: lines(key('r23456'), `7) ${keyWithLength('777p', 100)}`),
  r234w: lines(`2) ${key('222so')}`, `3) ${key('333')}`, `4) ${keyWithLength('444m', 40)}`),
  r2345w: lines(key('r234w'), `5) ${keyWithLength('555wca', 60)}`),
  r23456w: lines(key('r2345w'), `6) ${keyWithLength('666wca', 80)}`),
  r234567w: lines(key('r23456w'), `7) ${keyWithLength('777wca', 100)}`),
  rmngf: lines(
    key('r2345w'),
    `3oh) ${key('333')}`,
    `pyr) ${keyWithLength('pyrso', 10)}`,
    ` skb) ${key('skbso')}`,
    `sq1) ${key('sqrs')}`,
    `clk) ${key('clkwca')}`,
    `mgm) ${keyWithLength('mgmp', 70)}`,
  ),
  '333ni': key('333') + oneOf('', 'Rw ', 'Rw2 ', "Rw' ", 'Fw ', "Fw' ") + oneOf('', 'Uw', 'Uw2', "Uw'"),
  '444bld': key('444wca') + oneOf('', ' x', ' x2', " x'", ' z', " z'") + oneOf('', ' y', ' y2', " y'"),
  '555bld':
    keyWithLength('555wca', '%l') +
    oneOf('', ' 3Rw', ' 3Rw2', " 3Rw'", ' 3Fw', " 3Fw'") +
    oneOf('', ' 3Uw', ' 3Uw2', " 3Uw'"),
};

/** Edge-pairing practice: slices that are shuffled after `start`, and how the scramble may end. */
export interface EdgeDrill {
  readonly start: string;
  readonly ends: readonly string[];
  readonly slices: readonly string[];
}

const bigCubeEnds = [
  "3b' b' 3r' r'",
  "3b' b' 3r' U2 r U2 r U2 r U2 r",
  "3b' b' r' U2 3r U2 3r U2 3r U2 3r",
  "3b' b' r2 U2 3r U2 3r U2 3r U2 3r U2 r",
];

export const edgeDrills: Readonly<Record<string, EdgeDrill>> = {
  '5edge': { start: 'r R b B', ends: ["B' b' R' r'", "B' b' R' U2 r U2 r U2 r U2 r"], slices: ['u', 'd'] },
  '6edge': { start: '3r r 3b b', ends: bigCubeEnds, slices: ['u', '3u', 'd'] },
  '7edge': { start: '3r r 3b b', ends: bigCubeEnds, slices: ['u', '3u', '3d', 'd'] },
};

/** Moves that bring new edges in, and back, around a turn of U or D. */
export const edgeTriggers = [
  ['R', "R'"],
  ["R'", 'R'],
  ['L', "L'"],
  ["L'", 'L'],
  ["F'", 'F'],
  ['F', "F'"],
  ['B', "B'"],
  ["B'", 'B'],
] as const;
