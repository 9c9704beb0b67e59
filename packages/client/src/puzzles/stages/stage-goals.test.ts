/*
 * Checks the stage tables, the rotations, the lists of rare states and the evenness of the draws
 * against known numbers. Tables are compared by their count of states at each depth, and listed
 * states are rebuilt into cubes and searched again. The last test compares two ways of drawing by
 * their share of shallow states, so it alone rests on chance.
 */
import { expect, test } from 'vitest';
import { applyCubieMove, CUBIE_MOVES, solvedCubieState } from '../cubie/cubie-state.ts';
import { CUBE_ROTATIONS, rotateCubieState } from './cube-rotations.ts';
import { sampleFromLayers } from './depth-tables.ts';
import { FACES } from './face-pieces.ts';
import { completeRandomState } from './random-states.ts';
import { decodeShippedHardXcross, enumerateCrossTop } from './rare-buckets.ts';
import { multiFrameSampler, nearestGoal } from './stage-sampler.ts';
import { DIFFICULTY_STAGES } from './stage-table.ts';
import { blockGoal, crossGoal, eoGoal, eolineGoal } from './table-goals.ts';

// Each row adds up to the size of its table, so a lost state shows: the cross has 12 × 11 × 10 × 9
// placings times 16 flips, which is 190080.
test.each([
  ['cross', () => crossGoal(1, false), [1, 15, 158, 1394, 9809, 46381, 97254, 34966, 102]],
  ['EO', eoGoal, [1, 2, 25, 202, 620, 900, 285, 13]],
  ['EOLine', eolineGoal, [1, 9, 91, 851, 6831, 41703, 130239, 88683, 1927, 1]],
  ['2x2x2 block', blockGoal, [1, 9, 90, 852, 7169, 44182, 131636, 68940, 561]],
])('the %s has its known number of states at each depth', (_, goal, counts) => {
  expect(goal().layers.hist).toEqual(counts);
});

test('a draw from a table can hit each value of its band, and no other', () => {
  const { layers } = crossGoal(0, true);
  const drawn = Array.from({ length: 16 }, (_, i) => sampleFromLayers(layers, 8, 12, () => i / 16)?.value);
  // Sixteen evenly spaced random numbers give the whole list in order only if depth 8 holds
  // sixteen values with equal shares.
  expect(drawn).toEqual([...layers.dist.keys()].filter((value) => layers.dist[value] === 8));
  expect(sampleFromLayers(layers, 9, 12, Math.random)).toBeUndefined();
});

test('a rotation turns each move into the same move of another face', () => {
  expect(CUBE_ROTATIONS).toHaveLength(24);
  for (const rotation of CUBE_ROTATIONS)
    for (const face of FACES)
      expect(rotateCubieState(applyCubieMove(solvedCubieState(), face * 3), rotation)).toEqual(
        CUBIE_MOVES[rotation.face[face]! * 3],
      );
});

test('the deepest crosses of four and of six colours are listed whole', () => {
  // These counts must match those in RARE_BUCKETS, or pickRareBucketState answers undefined.
  expect([[1, 2, 4, 5], [0, 2, 3, 5], FACES].map((faces) => enumerateCrossTop(faces, 8).length)).toEqual([
    591, 591, 40,
  ]);
});

test('the shipped states are cubes on which every xcross takes ten moves', () => {
  const states = decodeShippedHardXcross().map((pins) =>
    completeRandomState(pins.edgePins, pins.cornerPins, Math.random),
  );
  // All pieces are pinned, so chance plays no part and equal rows would collapse in the set.
  expect(new Set(states.map((state) => JSON.stringify(state))).size).toBe(438);
  expect(states[437]).toMatchObject({ cp: [1, 2, 7, 6, 5, 0, 3, 4], co: [1, 1, 2, 1, 2, 2, 1, 2] });
  const { frames, goal } = DIFFICULTY_STAGES['std/xcross'];
  const goals = frames({ faces: FACES, slot: 'best' }).map(goal);
  // The search starts at a cap of 8, so a goal nearer than ten moves would come back with its
  // smaller depth and fail.
  for (const row of [0, 72, 145, 290, 437]) expect(nearestGoal(states[row]!, goals, 10, 10)?.depth).toBe(10);
});

test('states near two goals at once are not drawn more often than others', () => {
  const { frames, goal } = DIFFICULTY_STAGES['eoline/eo'];
  const goals = frames({ faces: [0], slot: 0 }).map(goal);
  const share = (draw: () => number) => Array.from({ length: 4000 }, draw).filter((depth) => depth <= 3).length / 4000;
  const plain = share(() => nearestGoal(completeRandomState([], [], Math.random), goals, 0, 7)!.depth);
  const sampled = share(() => {
    const drawn = multiFrameSampler(goals, { lo: 0, hi: 7, budgetMs: 5000, random: Math.random }, true);
    // A failed draw counts as deep, which lowers the share instead of being left out.
    return typeof drawn === 'string' ? 99 : drawn.depth;
  });
  // With 4000 draws a side, the difference strays by about 0.011 at most as a standard deviation,
  // so 0.05 leaves over four of them.
  expect(Math.abs(sampled - plain)).toBeLessThan(0.05);
});
