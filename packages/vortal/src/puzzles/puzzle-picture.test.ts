/**
 * Pictures are held against models that know nothing of orbits: the solved picture is folded into a solid, and its
 * stickers are turned in space.
 */
import { createScrambleLibrary } from '@tavrinel/scramble-library/library.ts';
import { expect, it } from 'vitest';
import { loadPuzzlePicture } from './puzzle-picture.ts';

type Vector = readonly number[];

const sum = (...vectors: Vector[]) => vectors[0]!.map((_, i) => vectors.reduce((total, v) => total + v[i]!, 0));
const scaled = (vector: Vector, factor: number) => vector.map((value) => value * factor);
const dot = (a: Vector, b: Vector) => a[0]! * b[0]! + a[1]! * b[1]! + a[2]! * b[2]!;
/**
 * Starting at index 1 puts the components in the order x, y, z: the first is a[1] * b[2] - a[2] *
 * b[1].
 */
const cross = (a: Vector, b: Vector) => [1, 2, 0].map((i) => a[i]! * b[(i + 1) % 3]! - a[(i + 1) % 3]! * b[i]!);

/** Everything further along the axis than the cut turns clockwise. */
interface Turn {
  axis: Vector;
  /**
   * Compared with the dot product of a place and the axis as given, not scaled to length 1, so a
   * longer axis needs a larger cut.
   */
  cut: number;
  /**
   * One turn is a full circle divided by this.
   */
  order: number;
}

interface Solid {
  /** In reading order of the net: where in space the top left, top right and bottom left of each face's box lie. */
  faces: Vector[][];
  turn: (name: string) => Turn;
}

const directions: Record<string, Vector> = {
  R: [1, 0, 0],
  L: [-1, 0, 0],
  U: [0, 1, 0],
  D: [0, -1, 0],
  F: [0, 0, 1],
  B: [0, 0, -1],
};
/**
 * Adds the directions up, so "UFR" is the corner [1, 1, 1] of a cube whose faces lie at distance 1
 * from the middle.
 */
const towards = (faces: string): Vector => sum(...[...faces].map((face) => directions[face]!));
const cubeFaces = ['UBL UBR UFL', 'UBL UFL DBL', 'UFL UFR DFL', 'UFR UBR DFR', 'UBR UBL DBR', 'DFL DFR DBL'].map(
  (face) => face.split(' ').map(towards),
);

const cube = (size: number): Solid => ({
  faces: cubeFaces,
  turn(name) {
    const rotation = { x: 'R', y: 'U', z: 'F' }[name];
    // No sticker lies below -1 along a face's axis, so a cut of -2 turns the whole cube.
    if (rotation) return { axis: towards(rotation), cut: -2, order: 4 };
    const [, depth, face, wide] = /^(\d?)([A-Z])(w?)$/.exec(name)!;
    // The cube is 2 thick, so each layer takes 2 / size off the outer face at 1: Rw on the 4x4x4
    // cuts at 1 - 4 / 4 = 0. A missing depth reads as 0 and falls back to two layers for a wide
    // move, else one.
    return { axis: towards(face!), cut: 1 - (2 * (Number(depth) || (wide ? 2 : 1))) / size, order: 4 };
  },
});

const cornerTurns: Record<string, string> = {
  U: 'UBL',
  UL: 'UFL',
  F: 'UFR',
  UR: 'UBR',
  B: 'DBL',
  D: 'DFR',
  L: 'DFL',
  R: 'DBR',
};
/**
 * Along a corner's axis the middle of the cube is at 0 and the corner at 3, so a cut of 0 takes
 * half the cube and a higher one a smaller cap.
 */
const cornerTurning = (cut: number): Solid => ({
  faces: cubeFaces,
  turn: (name) => ({ axis: towards(cornerTurns[name]!), cut, order: 3 }),
});

/** The box of a triangle, from its tip and the two ends of its base in reading order. */
function triangleBox(pointing: 'up' | 'down' | 'left' | 'right', tip: Vector, first: Vector, second: Vector) {
  // Moves the tip by half the base towards one end, which gives the corner of the box beside the
  // tip.
  const besideTip = (end: Vector) => sum(tip, end, scaled(sum(first, second), -0.5));
  return {
    up: [besideTip(first), besideTip(second), first],
    down: [first, second, besideTip(first)],
    left: [besideTip(first), first, besideTip(second)],
    right: [first, besideTip(first), second],
  }[pointing];
}

/**
 * Alternate corners of the cube, which form a regular tetrahedron around the origin.
 */
const tips = { U: towards('UFR'), L: towards('DFL'), R: towards('DBR'), B: towards('UBL') };
const pyraminx: Solid = {
  faces: [
    triangleBox('down', tips.L, tips.B, tips.U),
    triangleBox('up', tips.U, tips.L, tips.R),
    triangleBox('down', tips.R, tips.U, tips.B),
    triangleBox('down', tips.B, tips.L, tips.R),
  ],
  // Along its axis a tip is at 3 and the opposite face at -1. Three equal layers meet at 5/3 and
  // 1/3, so a lower-case name turns the tip alone and a capital two layers.
  turn: (name) => ({ axis: tips[name.toUpperCase() as 'U'], cut: name in tips ? 1 / 3 : 5 / 3, order: 3 }),
};

/** The six vertices lie on the axes; seen from the front, those around it go clockwise U, R, D, L. */
const ftoFaces = {
  U: 'down FUR',
  B: 'down BRU',
  L: 'right FUL',
  R: 'left FRD',
  BR: 'right BRD',
  BL: 'left BUL',
  F: 'up FLD',
  D: 'up BDL',
};
/**
 * The entries of ftoFaces must stay in the reading order of the net, since folded matches faces to
 * boxes by index.
 */
const fto: Solid = {
  faces: Object.values(ftoFaces).map((face) => {
    const [pointing, vertices] = face.split(' ');
    return triangleBox(pointing as 'up', ...([...vertices!].map(towards) as [Vector, Vector, Vector]));
  }),
  // The sum of a face's three vertices points out through it. The face is at 1 and its opposite at
  // -1, so 1/3 cuts off one layer of three.
  turn: (name) => ({ axis: towards(ftoFaces[name as 'U'].slice(-3)), cut: 1 / 3, order: 3 }),
};

/**
 * Keeps the order of the document, by which the stickers of two pictures are compared one to one.
 */
function polygonsOf(svg: string) {
  return Array.from(svg.matchAll(/<polygon style="fill: ([^"]+)" points="([^"]+)"/g), ([, fill, points]) => {
    const numbers = points!.split(' ').map(Number);
    return { fill: fill!, xs: numbers.filter((_, i) => i % 2 === 0), ys: numbers.filter((_, i) => i % 2 === 1) };
  });
}

/** The middle of each polygon of the solved picture, in space. */
function folded(svg: string, { faces }: Solid) {
  const polygons = polygonsOf(svg);
  const range = (values: number[]) => ({ start: Math.min(...values), size: Math.max(...values) - Math.min(...values) });
  // In the solved picture a fill stands for one face, so the polygons that share it span that
  // face's box.
  const boxes = [...new Set(polygons.map(({ fill }) => fill))].map((fill) => {
    const face = polygons.filter((polygon) => polygon.fill === fill);
    return { fill, x: range(face.flatMap(({ xs }) => xs)), y: range(face.flatMap(({ ys }) => ys)) };
  });
  // Sorts into reading order. Middles less than an eighth of a box's height apart round to 0 and
  // count as one row, which is then sorted from left to right.
  boxes.sort(
    (a, b) =>
      Math.round((4 * (a.y.start + a.y.size / 2 - b.y.start - b.y.size / 2)) / a.y.size) || a.x.start - b.x.start,
  );
  const mean = (values: number[]) => values.reduce((a, b) => a + b) / values.length;
  return polygons.map(({ fill, xs, ys }) => {
    const face = boxes.findIndex((box) => box.fill === fill);
    const { x, y } = boxes[face]!;
    // The position within the box, from 0 to 1 each way. The middle of U has u = v = 0.5, which
    // gives half of UBR plus half of UFL: [0, 1, 0].
    const [u, v] = [(mean(xs) - x.start) / x.size, (mean(ys) - y.start) / y.size];
    const [origin, right, below] = faces[face]!;
    return { fill, at: sum(scaled(origin!, 1 - u - v), scaled(right!, u), scaled(below!, v)) };
  });
}

function turnedFills(stickers: ReturnType<typeof folded>, solid: Solid, scramble: string): (string | undefined)[] {
  let places: Vector[] = stickers.map(({ at }) => at);
  for (const [, name, twice, prime] of scramble.matchAll(/(\d?[A-Za-z]+)(2?)('?)/g)) {
    const { axis, cut, order } = solid.turn(name!);
    // Seen from outside, clockwise is a negative angle about the outward axis, so R on a cube is
    // -90 degrees and R' is 90.
    const angle = ((prime ? 1 : -1) * (twice ? 2 : 1) * 2 * Math.PI) / order;
    const unit = scaled(axis, 1 / Math.hypot(...axis));
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
    // Rodrigues' rotation formula, which needs the axis at unit length; the cut is tested with the
    // axis as given.
    places = places.map((at) =>
      dot(at, axis) > cut
        ? sum(scaled(at, cos), scaled(cross(unit, at), sin), scaled(unit, dot(unit, at) * (1 - cos)))
        : at,
    );
  }
  // The tolerance absorbs rounded picture coordinates and rounding in the turns, and stays far
  // below the distance of 2/7 between stickers on the 7x7x7.
  const isNear = (a: Vector, b: Vector) => a.every((value, i) => Math.abs(value - b[i]!) < 0.02);
  // For each original place, finds the sticker that now lies there. When none does, the index is
  // -1 and the fill undefined, so the comparison fails.
  return stickers.map(({ at }) => stickers[places.findIndex((place) => isNear(place, at))]?.fill);
}

const library = createScrambleLibrary();
library.setSeed('pictures');
const twenty = (draw: () => string) => Array.from({ length: 20 }, draw);
const ofType = (type: string, length?: number) => () => library.getScramble(type, length);

/**
 * State shared by all the sequences that movesOf makes, so what a puzzle gets depends on which
 * tests ran before it. It must not be 0, or it would stay 0.
 */
let draws = 1;
const movesOf = (names: string[]) => () =>
  Array.from({ length: 25 }, () => {
    // The product stays below 2 ** 53, so the remainder is exact.
    draws = (draws * 48271) % 2147483647;
    return names[draws % names.length] + (draws % 7 < 3 ? "'" : '');
  }).join(' ');

it.each([
  ['2x2x2', cube(2), ofType('222so')],
  ['3x3x3', cube(3), ofType('333ni')],
  ['4x4x4', cube(4), movesOf(['U', 'L', 'F', 'R', 'B', 'D', 'Uw', 'Rw2', 'Fw', 'x', 'y', 'z'])],
  ['5x5x5', cube(5), ofType('555bld', 60)],
  ['6x6x6', cube(6), ofType('666wca', 80)],
  ['7x7x7', cube(7), ofType('777wca', 100)],
  ['pyraminx', pyraminx, ofType('pyrso')],
  ['skewb', cornerTurning(0), ofType('skbso')],
  ['redi_cube', cornerTurning(1.2), movesOf(Object.keys(cornerTurns))],
  ['fto', fto, movesOf(Object.keys(ftoFaces))],
])('shows the %s as its stickers lie when turned in space', async (id, solid, draw) => {
  const picture = await loadPuzzlePicture(id);
  const stickers = folded(picture(''), solid);
  for (const scramble of twenty(draw)) {
    expect(
      polygonsOf(picture(scramble)).map(({ fill }) => fill),
      scramble,
    ).toEqual(turnedFills(stickers, solid, scramble));
  }
});

/** Each raised pin takes the four dials around it along, and its corner's dial on the other side the other way. */
function clockHours(scramble: string): number[] {
  let sides = [new Array<number>(9).fill(0), new Array<number>(9).fill(0)];
  for (const [move, pins, hours, sign] of scramble.matchAll(/y2|([A-Z]+)(\d)([+-])/g)) {
    // The first side is the one in front, so later moves act on the other dials. A y2 has no pins,
    // so nothing is raised and the NaN in amount is never added.
    if (move === 'y2') sides = sides.toReversed();
    const amount = Number(`${sign}${hours}`);
    // "R" raises UR and DR, "UR" just the one pin, "ALL" all four.
    const raised = ['UL', 'UR', 'DL', 'DR'].filter((pin) => pins === 'ALL' || pin.includes(pins!));
    const dials = raised.flatMap((pin) =>
      [0, 1, 3, 4].map((i) => i + (pin[0] === 'D' ? 3 : 0) + (pin[1] === 'R' ? 1 : 0)),
    );
    // Neighbouring pins share dials, and the set turns each once: "U" raises UL and UR, which both
    // touch dials 1 and 4.
    for (const dial of new Set(dials)) {
      sides[0]![dial]! += amount;
      // Seen from behind, left and right change places, so dial 0 is backed by dial 2. Dials off
      // the corners have no entry and turn on the front alone.
      const behind = { 0: 2, 2: 0, 6: 8, 8: 6 }[dial];
      if (behind !== undefined) sides[1]![behind]! -= amount;
    }
  }
  // Brings negative hours into 0 to 11 as well: -5 becomes 7.
  return sides.flat().map((hours) => ((hours % 12) + 12) % 12);
}

it('points the hands of the clock where its gears take them', async () => {
  const picture = await loadPuzzlePicture('clock');
  for (const scramble of twenty(ofType('clkwca'))) {
    // Each dial has twelve hands, of which eleven have the transparent fill #0000. Asking for six
    // digits leaves the one that shows, and its angle is 30 degrees an hour.
    const hands = [...picture(scramble).matchAll(/<path style="fill: (#\w{6})"[^>]*rotate\((\d+)\)/g)];
    expect(
      hands.map(([, , angle]) => Number(angle) / 30),
      scramble,
    ).toEqual(clockHours(scramble));
    // This is the hand colour of the template's second side, so that side must now be drawn in
    // front.
    expect(hands[0]![1], 'the puzzle was turned over').toBe('#FFCC44');
  }
});

it.each(['3x3x3', '7x7x7', 'clock', 'fto', 'kilominx'])(
  'draws a %s that can stand beside others on a page',
  async (id) => {
    const svg = (await loadPuzzlePicture(id))('');
    expect(svg).toMatch(/^<svg width="100%" height="100%" [^>]*viewBox=/);
    // Ids and style rules would affect other pictures on the page; "undefined" would betray a
    // value missing from the text.
    expect(svg).not.toMatch(/id=|href|class=|<style|<title|undefined/);
  },
);

it('refuses what it cannot draw', async () => {
  const picture = await loadPuzzlePicture('2x2x2');
  expect(() => picture('R M')).toThrow('Invalid move');
  expect(() => picture('R (U')).toThrow();
  // Plain objects inherit a "constructor", so this name shows that inherited keys do not pass for
  // puzzles.
  await expect(loadPuzzlePicture('constructor')).rejects.toThrow('Unknown puzzle: constructor');
});
