/*
 * Checks the reduction and its scrambles against a second model, which rotates 96 sticker points
 * in space instead of using the solver's move tables. `turned` applies a written scramble to those
 * points, while `looksOfDraw` sets the drawn cube's pieces on the same points. Both end as one
 * sorted text from `looks`, and `leadsTo` accepts a match in any hold. Corners are absent from
 * that text, so the first test checks separately that a solvable 3x3x3 remains. The other tests
 * cover the spread of the draws, solved centres and a fixed output.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { solvedCenters } from './centers.ts';
import { FullCube } from './full-cube.ts';
import { identity, moveNames, parityOf } from './moves.ts';
import { edgeParity } from './pairing-edges.ts';
import { ReductionSearch } from './reduction-search.ts';
import { randomReductionScramble, scrambleMoves } from './solver.ts';

// A second 4x4x4, made of nothing but stickers in space: x to the right, y up, z to the viewer, cells at -3 -1 1 3.
type Vector = readonly [number, number, number];

/** Sticker 16 × face + 4 × row + column, the faces URFDLB each read as on the usual net. */
const stickers: Vector[] = Array.from({ length: 96 }, (_, sticker) => {
  // Centring the grid on 0 lets quarter turns map it onto itself. Sticker 6 has row 1 and column
  // 2, which become −1 and 1, so it lies at (1, 4, −1) on U.
  const [row, column] = [2 * ((sticker >> 2) % 4) - 3, 2 * (sticker % 4) - 3];
  const faces: Vector[] = [
    [column, 4, row],
    [4, -row, -column],
    [column, -row, 4],
    [column, -4, -row],
    [-4, -row, column],
    [-column, -row, -4],
  ];
  return faces[sticker >> 4]!;
});
const axes: Vector[] = [[0, 1, 0], [1, 0, 0], [0, 0, 1], [0, -1, 0], [-1, 0, 0], [0, 0, -1]]; // biome-ignore format: a row
const dot = (a: Vector, b: Vector) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
/**
 * The part along the axis stays, and the cross product of v and the axis turns the rest clockwise
 * as seen from outside. About U, (0, 0, 1) goes to (−1, 0, 0): front to left.
 */
const clockwise = (v: Vector, axis: Vector): Vector => {
  const along = dot(v, axis);
  return [
    axis[0] * along + v[1] * axis[2] - v[2] * axis[1],
    axis[1] * along + v[2] * axis[0] - v[0] * axis[2],
    axis[2] * along + v[0] * axis[1] - v[1] * axis[0],
  ];
};

/** Where the stickers of a solved cube are after the moves. */
function turned(moves: readonly string[]): Vector[] {
  let places = stickers;
  for (const move of moves) {
    const axis = axes['URFDLB'.indexOf(move[0]!)]!;
    // The outer layer lies at 3 and 4 along the axis, and a wide turn adds the layer at 1. Turning
    // keeps this distance, so the same stickers move in each quarter.
    const depth = move.includes('w') ? 1 : 3;
    for (let quarter = 0; quarter < (move.endsWith('2') ? 2 : move.endsWith("'") ? 3 : 1); quarter++)
      places = places.map((place) => (dot(place, axis) >= depth ? clockwise(place, axis) : place));
  }
  return places;
}

/**
 * Entry n belongs to place n of `cube.center`, four to a face in the order U D F B R L, which
 * `faceOfColour` repeats as face numbers.
 */
const centerStickers = [5, 6, 10, 9, 53, 54, 58, 57, 37, 38, 42, 41, 85, 86, 90, 89, 21, 22, 26, 25, 69, 70, 74, 73];
/** The sticker of each wing on its first face. */
const wingStickers = [13, 4, 2, 11, 61, 52, 50, 59, 75, 68, 27, 20, 34, 66, 82, 18, 93, 77, 45, 29, 36, 91, 84, 43];
const faceOfColour = [0, 3, 2, 5, 1, 4];

/** The cell behind a sticker. */
const cell = (place: Vector) => place.map((at) => Math.max(-3, Math.min(3, at))).join();

/** Which colour each centre cell shows and which wing cells hold partners, as one text. */
function looks(centers: readonly (readonly [Vector, number])[], pairs: readonly (readonly [Vector, Vector])[]): string {
  // A pair names its two cells but not its edge, because reduced edges may still be permuted.
  // Sorting removes the order of listing.
  return [
    ...centers.map(([place, colour]) => `${place}=${colour}`),
    ...pairs.map((pair) => pair.map(cell).sort().join('+')),
  ]
    .sort()
    .join(' ');
}

const looksOfDraw = (cube: FullCube, rotate: (place: Vector) => Vector) =>
  looks(
    centerStickers.map((sticker, place) => [rotate(stickers[sticker]!), faceOfColour[cube.center[place]!]!]),
    [...Array(12).keys()].map((wing) => {
      // `edge` maps places to wings, so `indexOf` reads it backwards.
      const place = (piece: number) => rotate(stickers[wingStickers[cube.edge.indexOf(piece)]!]!);
      return [place(wing), place(wing + 12)];
    }),
  );

const looksOfScramble = (moves: readonly string[]) => {
  const places = turned(moves);
  return looks(
    centerStickers.map((sticker) => [places[sticker]!, sticker >> 4]),
    [...Array(12).keys()].map((wing) => [places[wingStickers[wing]!]!, places[wingStickers[wing + 12]!]!]),
  );
};

/** Every way to hold the cube, as quarter turns of the whole of it. */
const holds = ['', 'U', 'UU', 'UUU'].flatMap((spin) =>
  ['', 'R', 'RR', 'RRR', 'F', 'FFF'].map((tip) => [...tip, ...spin]),
);
/**
 * Two wide turns from opposite sides move all four layers. In U, 18 is a quarter of the near half
 * and 29 three quarters of the far half, which is the same direction seen from U.
 */
const wholeTurns = { U: [18, 29], R: [21, 32], F: [24, 35] } as Record<string, number[]>;

/** Whichever way up. */
function leadsTo(cube: FullCube, moves: readonly string[]): boolean {
  const scrambled = looksOfScramble(moves);
  const held = (hold: string[]) => (place: Vector) =>
    hold.reduce((at, face) => clockwise(at, axes['URFDLB'.indexOf(face)]!), place);
  return holds.some((hold) => looksOfDraw(cube, held(hold)) === scrambled);
}

function seeded(seed: number) {
  let state = seed;
  return (bound: number) => {
    // `Math.imul` keeps the low 32 bits exact, and the unsigned shift keeps the state from going
    // negative, so results run from 0 to bound − 1.
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return Math.floor((state / 2 ** 32) * bound);
  };
}

const solved = () => FullCube.of(solvedCenters, identity(24), { cp: identity(8), co: new Uint8Array(8) });

test.each([
  ['goals of phase 2 closed', { axisOrder: [2, 0, 1] }],
  ['goals of phase 2 open', { axisOrder: [1, 0, 2], openGoalsFrom: 5 }],
])('any cube is reduced, and its scramble leads back to it: %s', (_, rules) => {
  const search = new ReductionSearch(rules);
  const random = seeded(4);
  // One search serves all thirteen cubes, so no result may depend on the cube before.
  for (const cube of [solved(), ...Array.from({ length: 12 }, () => FullCube.random(random))]) {
    const reduced = search.reduce(cube);
    const moves = scrambleMoves(reduced).map((move) => moveNames[move]!);
    expect(moves.filter((move) => !/^([URFDLB]|[URF]w)[2']?$/.test(move))).toEqual([]);
    // `cube` is read again here, so `reduce` must leave its argument unchanged.
    expect(leadsTo(cube, moves)).toBe(true);

    // Held upright, what is left is a 3x3x3 that outer layers can solve.
    const { edge, corner } = holds
      .map((hold) => {
        const copy = new FullCube().copyFrom(reduced);
        copy.push(...hold.flatMap((face) => wholeTurns[face]!));
        return copy;
      })
      .find(({ center }) => center.join() === solvedCenters.join())!;
    // Partners differ by 12: wing 17 at place 3 needs wing 5 at place 15.
    expect(edge.slice(0, 12).map((wing) => (wing + 12) % 24)).toEqual(edge.slice(12));
    // A wing from the upper twelve here means a flipped edge, and outer turns cannot flip an odd
    // number.
    expect(edge.slice(0, 12).filter((wing) => wing >= 12).length % 2).toBe(0);
    // Outer turns permute edges and corners with equal parity.
    expect(edgeParity(edge)).toBe(parityOf(corner.cp));
  }
});

test('every piece is drawn to every place equally often', () => {
  const random = seeded(7);
  const draws = 24000;
  const counts = {
    wings: new Float64Array(24 * 24),
    centers: new Float64Array(24 * 6),
    corners: new Float64Array(8 * 24),
  };
  for (let i = 0; i < draws; i++) {
    const { edge, center, corner } = FullCube.random(random);
    edge.forEach((wing, place) => void counts.wings[place * 24 + wing]!++);
    center.forEach((colour, place) => void counts.centers[place * 6 + colour]!++);
    // Piece 5 with twist 1 at place 2 counts in cell 2 × 24 + 5 × 3 + 1 = 64.
    corner.cp.forEach((piece, place) => void counts.corners[place * 24 + piece * 3 + corner.co[place]!]!++);
  }
  for (const [kind, places] of [
    ['wings', 24],
    ['centers', 24],
    ['corners', 8],
  ] as const) {
    // This gives 1000 for wings and corners and 4000 for centres.
    const expected = (draws * places) / counts[kind].length;
    const squares = counts[kind].reduce((sum, count) => sum + (count - expected) ** 2 / expected, 0);
    // Even draws average a little under 1 per cell, so 1.25 leaves room for chance.
    expect(squares / counts[kind].length, kind).toBeLessThan(1.25);
  }
});

test('a draw with solved centres and unpaired wings has its scramble', () => {
  const draw = FullCube.random(seeded(3));
  draw.center.set(solvedCenters);
  const drawn = vi.spyOn(FullCube, 'random').mockReturnValue(draw);
  // Restored even on failure, or the next test would get this draw too.
  onTestFinished(() => drawn.mockRestore());
  const moves = randomReductionScramble(seeded(3)).split(' ');
  expect(leadsTo(draw, moves)).toBe(true);
});

test('one draw gives one scramble on every device', () => {
  expect(randomReductionScramble(seeded(1))).toMatchInlineSnapshot(
    `"Rw2 U Fw2 B Rw2 F L2 D' B2 U' D B' F2 Rw U R2 B2 Uw' Rw R2 D' Fw' Uw Rw2 U2"`,
  );
});
