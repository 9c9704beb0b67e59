/*
 * Checks the trainer's answers against a second search that knows nothing of the stage tables.
 * Each case asks for a scramble of an exact depth, measures it with `plainDepth` over sticker
 * positions, then asks for the solution and measures again. The goals of a case are written as
 * piece names, one goal for each frame, and the nearest one counts. The remaining tests cover
 * verdicts, the names of frames and scrambles for whole states.
 */
import { CORNER_FACELETS, type CubieState, EDGE_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { describe, expect, test } from 'vitest';
import { applyCubieMoves, CUBIE_MOVES, parseCubieMoves, solvedCubieState } from '../puzzles/cubie/cubie-state.ts';
import { completeRandomState } from '../puzzles/stages/random-states.ts';
import { decodeShippedHardXcross } from '../puzzles/stages/rare-buckets.ts';
import { drawDifficultyStates } from './difficulty-batches.ts';
import type { DifficultySpec } from './generated-difficulty.ts';
import { answerTrainerRequest } from './trainer-requests.ts';

const after = (moves: string, state = solvedCubieState()) => applyCubieMoves(state, parseCubieMoves(moves));

/**
 * Without `hi` the band is a single depth, which the lists of rare states need.
 */
function specOf(key: string, colors: string, slot: DifficultySpec['slot'], lo: number, hi = lo): DifficultySpec {
  const [variant, stage] = key.split('/') as [string, string];
  return { variant, stage, colors, slot, lo, hi };
}

/** A plain search that shares nothing with the tables: it follows stickers, and meets in the middle. */
const pieces = [...EDGE_FACELETS, ...CORNER_FACELETS];
/**
 * Facelets are numbered nine to a face in the order URFDLB: facelet 20 gives floor(20 / 9) = 2,
 * which is F.
 */
const facesOf = (facelets: readonly number[]) => facelets.map((facelet) => 'URFDLB'[Math.floor(facelet / 9)]!);
/**
 * Letters are sorted on both sides, so the order in a piece's name is free. One sticker is enough
 * to follow a piece, since its position fixes both place and turn.
 */
const stickerOf = (name: string) =>
  pieces.find((piece) => facesOf(piece).sort().join('') === [...name].sort().join(''))![0]!;

/**
 * Tells on which facelet a sticker lies in the given state. `pieces` has the 12 edges first, so
 * index 12 is corner 0.
 */
function whereIs(state: CubieState, sticker: number): number {
  const piece = pieces.findIndex((facelets) => facelets.includes(sticker));
  const side = pieces[piece]!.indexOf(sticker);
  const [order, turns, facelets, own] =
    piece < 12 ? [state.ep, state.eo, EDGE_FACELETS, piece] : [state.cp, state.co, CORNER_FACELETS, piece - 12];
  // The lists hold the piece at each place, so the place of a piece is found by searching. Its
  // turn then shifts the side: side 2 of a corner turned by 2 lies on (2 + 2) % 3 = 1.
  const place = order.indexOf(own);
  return facelets[place]![(side + turns[place]!) % facelets[place]!.length]!;
}
/**
 * For each move, a table from a sticker's position to its next one. Centres, the fifth of each
 * nine, belong to no piece and stay where they are.
 */
const stickerMoves = CUBIE_MOVES.map((move) =>
  Array.from({ length: 54 }, (_, sticker) => (sticker % 9 === 4 ? sticker : whereIs(move, sticker))),
);

/** The pieces that count, the move texts after which they count as done, and for EO the faces that flip edges. */
type PlainGoal = readonly [pieces: string, done?: readonly string[], axis?: string];

/**
 * Searches from the state and from the done positions at once, and returns the number of moves at
 * which the two meet. That is valid as long as `CUBIE_MOVES` holds the inverse of each move.
 */
function plainDepth(state: CubieState, [names, done = [''], axis]: PlainGoal, most: number): number {
  const followed = names ? names.split(' ').map(stickerOf) : [];
  // An edge is oriented when the sticker that ranks first on it lies on the face that ranks first in its place.
  const rank = { FB: 'UDFBRL', UD: 'RLUDFB', RL: 'UDRLFB' }[axis ?? ''];
  const first = (edge: readonly number[]) =>
    [...edge].sort((a, b) => rank!.indexOf(facesOf([a])[0]!) - rank!.indexOf(facesOf([b])[0]!))[0]!;
  // One sticker for each edge. With the edges oriented, these stickers fill the same twelve
  // positions whichever edge is where.
  const marked = rank ? EDGE_FACELETS.map(first) : [];
  // Followed pieces keep their order, since each must reach its own place. Marked stickers are
  // sorted, because only the set of their positions counts.
  const keyOf = (at: number[]) =>
    String.fromCharCode(...at.slice(0, followed.length), ...at.slice(followed.length).sort((a, b) => a - b));
  const sideOf = (states: CubieState[]) => {
    const layer = states.map((own) => [...followed, ...marked].map((sticker) => whereIs(own, sticker)));
    return { layer, seen: new Set(layer.map(keyOf)) };
  };
  const sides = [sideOf([state]), sideOf(done.map((moves) => after(moves)))] as const;
  // Each pass adds one layer to one side, so `depth` is the sum of both radii. A depth of 7 may be
  // met as 4 and 3.
  for (let depth = 0; depth <= most; depth++) {
    if ([...sides[0].seen].some((key) => sides[1].seen.has(key))) return depth;
    if (depth === most) break;
    // Growing the side with the smaller last layer keeps the number of positions down.
    const side = sides[0].layer.length <= sides[1].layer.length ? sides[0] : sides[1];
    // The filter reads the size of the set before it adds the key, so only positions not seen
    // before enter the new layer.
    side.layer = side.layer
      .flatMap((at) => stickerMoves.map((move) => at.map((sticker) => move[sticker]!)))
      .filter((at) => side.seen.size < side.seen.add(keyOf(at)).size);
  }
  // Infinity lets `Math.min` pass over a goal that is out of reach.
  return Number.POSITIVE_INFINITY;
}

/**
 * `crossOf('U', 'FRBL')` gives "UF UR UB UL".
 */
const crossOf = (face: string, ring: string) => [...ring].map((side) => face + side).join(' ');
const [white, yellow, green] = [crossOf('U', 'FRBL'), crossOf('D', 'FRBL'), crossOf('F', 'URDL')];
const turns = (face: string) => ['', face, `${face}2`, `${face}'`];
const then = (firsts: string[], seconds: string[]) => firsts.flatMap((a) => seconds.map((b) => `${a} ${b}`));
/**
 * The ways in which a pair counts as done: in its slot, or lifted out, with any turn of `top`
 * after it. Two lifts with two turns each and four endings make 16 texts, and the empty one makes
 * 17.
 */
const paired = (top: string, ...lifts: [string, string][]) => [
  '',
  ...then(
    lifts.flatMap(([up, down]) => [`${up} ${top} ${down}`, `${up} ${top}' ${down}`]),
    turns(top),
  ),
];

// biome-ignore format: one case a row
const cases: [string, string, DifficultySpec['slot'], number[], PlainGoal[]][] = [
  ['std/cross', 'WY', 0, [0, 3, 7], [[white], [yellow]]],
  ['std/xcross', 'G', 1, [2, 4, 7], [[`${green} UFL UL`]]],
  ['std/xcross', 'W', 'best', [3, 6], ['FR', 'FL', 'BL', 'BR'].map((slot) => [`${white} U${slot} ${slot}`])],
  ['std/xxcross', 'Y', 3, [4, 6, 7], [[`${yellow} DFR FR DBR BR`]]],
  ['std/xxcross', 'W', 5, [3, 7], [[`${white} UFL FL UBR BR`]]],
  ['pseudo/pseudo_cross', 'G', 0, [1, 6], [[green, turns('F')]]],
  ['pseudo/pseudo_xcross', 'W', 2, [3, 7], [[`${white} UBL BL`, turns('U')]]],
  ['pair/cross_pair', 'W', 0, [0, 3, 6], [[`${white} UFR FR`, paired('D', ["R'", 'R'], ['F', "F'"])]]],
  ['pseudo_pair/pseudo_cross_pseudo_pair', 'Y', 1, [2, 5], [[`${yellow} DFL FL`, then(paired('U', ["L'", 'L'], ['F', "F'"]), turns('D'))]]],
  ['pair/xcross_pair', 'Y', 3, [3, 6], [[`${yellow} DFL FL DFR FR`, paired('U', ['R', "R'"], ["F'", 'F'])]]],
  ['eoline/eo', 'G', 0, [2, 6], [['', [''], 'UD'], ['', [''], 'RL']]],
  ['eoline/eoline', 'W', 0, [3, 6], [['UF UB', [''], 'FB'], ['UR UL', [''], 'RL']]],
  ['eo/eo_cross', 'Y', 0, [3, 6], [[yellow, [''], 'FB'], [yellow, [''], 'RL']]],
  ['222/block222', 'G', 2, [1, 7], [['DFR DF DR FR']]],
];

describe.each(cases)('%s of %s in slot %s', (key, colors, slot, depths, goals) => {
  const depthOf = (state: CubieState, most: number) => Math.min(...goals.map((goal) => plainDepth(state, goal, most)));

  test.each(depths)('a scramble of depth %i has it, and its answer does the stage', (depth) => {
    const spec = specOf(key, colors, slot, depth);
    // A count of 0 relies on the one attempt that is always made.
    const reply = answerTrainerRequest({ kind: 'difficulty-batch', spec, count: 0, budgetMs: 30_000 });
    if (reply.kind !== 'difficulty-batch') throw new Error(reply.kind);
    const state = after(reply.batch.items[0]!.scramble);
    expect(reply.batch).toMatchObject({ verdict: 'ready', items: [{ spec, depth, state }] });
    // The search stops at `depth`, so a deeper state gives Infinity and a shallower one a smaller
    // number. Both fail.
    expect(depthOf(state, depth)).toBe(depth);

    const answer = answerTrainerRequest({ kind: 'trainer-solution', spec, state, isZh: false });
    if (answer.kind !== 'trainer-solution') throw new Error(answer.kind);
    expect(parseCubieMoves(answer.notation)).toHaveLength(depth);
    expect(depthOf(after(answer.notation, state), 0)).toBe(0);
  });
});

// All rows have 5 ms. Five colours at depth 8 run out of it, while the listed and shipped depths
// are ready at once.
test.each([
  ['an unknown stage', specOf('std/f2l', 'W', 0, 3), 'empty'],
  ['no colour', specOf('std/cross', 'Q', 0, 3), 'empty'],
  ['a band beyond the stage', specOf('std/cross', 'W', 0, 9), 'empty'],
  ['a depth that no draw hits', specOf('std/cross', 'WYGBR', 0, 8), 'budget'],
  ['a depth that is listed', specOf('std/cross', 'BGORWY', 0, 8), 'ready'],
  ['a depth that is shipped', specOf('std/xcross', 'BGORWY', 'best', 10), 'ready'],
])('%s', (_, spec, verdict) => expect(drawDifficultyStates(spec, 1, 5).verdict).toBe(verdict));

// After F both crosses are one move away, so the colour named first wins: White for `WY`, yellow
// for `YW`.
test.each([
  [specOf('std/cross', 'WY', 0, 0), 'F', false, "F'", 'White'],
  [specOf('std/cross', 'YW', 0, 0), 'F', true, "F'", '黄'],
  [specOf('std/xxcross', 'W', 'best', 0), 'D', false, '', 'White FR+FL'],
  [specOf('pair/xcross_pair', 'Y', 20, 0), '', false, '', 'Yellow BR→BL'],
  [specOf('eoline/eoline', 'Y', 0, 0), 'U', false, '', 'Yellow R/L'],
  [specOf('eoline/eo', 'Y', 0, 0), 'R', false, '', 'F/B'],
])('the answer names its frame: %#', (spec, scramble, isZh, notation, frame) => {
  const reply = answerTrainerRequest({ kind: 'trainer-solution', spec, state: after(scramble), isZh });
  expect(reply).toEqual({ kind: 'trainer-solution', notation, frame });
});

test('a solved cube has the empty scramble, and an unknown stage no answer', () => {
  const state = solvedCubieState();
  expect(answerTrainerRequest({ kind: 'solve-state', state })).toEqual({ kind: 'scramble', scramble: '' });
  const request = { kind: 'trainer-solution', spec: specOf('a/b', 'W', 0, 1), state, isZh: false } as const;
  expect(() => answerTrainerRequest(request)).toThrow('trainer solution unavailable');
});

test('a state that the solver cannot do in 23 moves still gets its scramble', () => {
  const { edgePins, cornerPins } = decodeShippedHardXcross()[384]!;
  const state = completeRandomState(edgePins, cornerPins, Math.random);
  const reply = answerTrainerRequest({ kind: 'solve-state', state });
  // Compares the whole cube and not just a stage. A reply of another kind makes the left side
  // false, which fails too.
  expect(reply.kind === 'scramble' && after(reply.scramble)).toEqual(state);
});
