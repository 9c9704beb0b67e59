/*
 * Checks the structured moves by comparing the orientations of all pivots after two sequences that
 * should look alike. The tests share one model, so each starts with `setupMoves` to replace what
 * the one before left. Turns about U and D show how layers add up, and a vertex rotation shows
 * that faces are found by where pieces are now.
 */
import { Vector3 } from 'three';
import { expect, test } from 'vitest';
import { ownSlots } from '../toolbox/move-words.ts';
import { FtoModel, type FtoMove } from './fto-model.ts';

const fto = new FtoModel();
const [U, D] = [0, 7];
const turn = (layer: 'wide' | 'slice' | 'whole'): FtoMove => ({ kind: 'turn', layer, face: U, dir: -1, token: layer });
const quarter: FtoMove = { kind: 'vertex-rotation', axis: [0, 1, Math.SQRT2], quarterTurns: 1, token: 'T' };

const pose = () => fto.allPivots().map(({ quaternion }) => quaternion.clone());

/**
 * Leaves the model set up by `moves`, so a later `fto.complete` speaks of these.
 */
function isPosedAsBy(moves: FtoMove[]): boolean {
  const shown = pose();
  fto.twister.setupMoves(moves);
  return pose().every((quaternion, k) => quaternion.angleTo(shown[k]!) < 1e-6);
}

test('a wide turn is the face and its slice; with the opposite face it turns the whole puzzle', () => {
  fto.twister.setupMoves([turn('wide')]);
  expect([isPosedAsBy([{ face: U, dir: -1 }, turn('slice')]), fto.complete]).toEqual([true, false]);
  // D's normal is opposite to U's, so `dir` 1 there turns the same way in space as -1 on U.
  fto.twister.setupMoves([turn('wide'), { face: D, dir: 1 }]);
  expect([isPosedAsBy([turn('whole')]), fto.complete]).toEqual([true, true]);
});

test('after a quarter turn about a vertex, each piece is turned by the faces that it has come to', () => {
  fto.twister.setupMoves([quarter]);
  expect(fto.complete).toBe(true);
  // The rotation carries U's normal to where L's was, and L is number 2.
  expect(fto.nearestFace(new Vector3(0, 1, 0).applyQuaternion(pose()[0]!))).toBe(2);
  const layers = ownSlots(8).map((face) => fto.beginMove({ face, dir: 1 }).map(({ pivot }) => pivot));
  const [core, ...pieces] = fto.allPivots();
  for (const pivot of pieces)
    expect(fto.capFacesOf(pivot)).toEqual(ownSlots(8).filter((face) => layers[face]!.includes(pivot)));
  expect(fto.capFacesOf(core!)).toHaveLength(8);
});

test('undo takes back the last move alone, though no text says the others', () => {
  fto.twister.setupMoves([turn('slice')]);
  fto.twister.pushMoves([quarter, { face: U, dir: 1 }, turn('wide')]);
  fto.twister.undo();
  // The slice was set up, not pushed, so the history lacks it; undo must still replay it.
  expect(fto.history.moves).toEqual(['T', "U'"]);
  expect(isPosedAsBy([turn('slice'), quarter, { face: U, dir: 1 }])).toBe(true);
});
