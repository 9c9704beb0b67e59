/** The deepest states of some colour-neutral stages: a handful among all cubes, so they are taken from lists. */

import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { lazyEach } from '@tavrinel/puzzle-math/lazy.ts';
import { setNPerm } from '@tavrinel/puzzle-math/permutations.ts';
import type { FrameChoice } from './difficulty-frames.ts';
import { FACE_EDGES } from './face-pieces.ts';
import { HARD_XCROSS_STATES } from './hard-xcross-states.ts';
import { completeRandomState, type PiecePin, type Random, randomBelow } from './random-states.ts';
import { type DifficultyStageKey, type RareBucket, rareBucketOf, STAGE_INFOS } from './stage-info.ts';
import { crossGoal, edgePinsAt } from './table-goals.ts';

/**
 * Cross lists pin edges alone and leave the corners to chance; shipped states pin all twelve edges
 * and all eight corners.
 */
export interface PinnedPieces {
  readonly edgePins: readonly PiecePin[];
  readonly cornerPins: readonly PiecePin[];
}

/** Every placing of edges at which the cross of each of these faces is exactly so deep. */
export function enumerateCrossTop(faces: readonly number[], depth: number): PinnedPieces[] {
  // Neighbouring faces share an edge piece, which must then have the same slot and turn in both
  // crosses. Different pieces may not claim one slot.
  const agree = (a: PiecePin, b: PiecePin) =>
    a.piece === b.piece ? a.slot === b.slot && a.ori === b.ori : a.slot !== b.slot;
  let placings: PiecePin[][] = [[]];
  for (const face of faces) {
    const crosses: PiecePin[][] = [];
    crossGoal(face, false).layers.dist.forEach((own, coord) => {
      if (own === depth) crosses.push(edgePinsAt(coord, FACE_EDGES[face]!));
    });
    placings = placings.flatMap((placed) =>
      crosses
        .filter((cross) => cross.every((pin) => placed.every((other) => agree(pin, other))))
        .map((cross) => [...placed, ...cross.filter((pin) => !placed.some(({ piece }) => piece === pin.piece))]),
    );
  }
  // With all twelve edges pinned, no free one is left to even out the flips, so an odd sum makes
  // no solvable cube and is dropped. With fewer, completeRandomState turns the last free edge to
  // fit.
  return placings
    .filter((pins) => pins.length < 12 || pins.reduce((sum, { ori }) => sum + ori, 0) % 2 === 0)
    .map((edgePins) => ({ edgePins, cornerPins: [] }));
}

function pinsOf(count: number, ways: number, rank: number, turns: number): PiecePin[] {
  // Each slot's turn is a digit of `turns` in base `ways`, slot 0 being the lowest: with three
  // ways, 5 gives slot 0 a turn of 2 and slot 1 a turn of 1.
  return setNPerm([], rank, count).map((piece, slot) => ({
    piece,
    slot,
    ori: Math.floor(turns / ways ** slot) % ways,
  }));
}

export const decodeShippedHardXcross = (): PinnedPieces[] =>
  HARD_XCROSS_STATES.map(([edges, flips, corners, twists]) => ({
    edgePins: pinsOf(12, 2, edges, flips),
    cornerPins: pinsOf(8, 3, corners, twists),
  }));

const rareBucketStates = lazyEach((source: RareBucket['source'], depth: number, ...faces: number[]) =>
  source === 'shipped' ? decodeShippedHardXcross() : enumerateCrossTop(faces, depth),
);

/** Nothing where that depth has no list. */
export function pickRareBucketState(
  stage: DifficultyStageKey,
  { faces, slot }: FrameChoice,
  depth: number,
  random: Random,
): CubieState | undefined {
  const bucket = rareBucketOf(stage, faces.length, STAGE_INFOS[stage].slots && slot !== 'best' ? 'fixed' : 'best');
  // This also covers a missing bucket, whose depth reads as undefined.
  if (bucket?.depth !== depth) return undefined;
  const states = rareBucketStates(bucket.source, depth, ...faces);
  // Four colours that are not a belt have another list than the one that was counted.
  if (states.length !== bucket.count) return undefined;
  // All placings of a list pin the same pieces and so leave equally many cubes open. An even pick
  // here therefore keeps those cubes equally likely.
  const { edgePins, cornerPins } = states[randomBelow(states.length, random)]!;
  return completeRandomState(edgePins, cornerPins, random);
}
