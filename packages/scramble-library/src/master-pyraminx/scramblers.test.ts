/*
 * Checks that scrambles, cube states and sticker colours agree with one another. A drawn body
 * multiplied by its scramble must come out solved, and a body turned into colours must be read
 * back unchanged.
 */
import { expect, test, vi } from 'vitest';
import { createContext } from '../context.ts';
import { fromFacelet, MpyrCubie, randomCube } from './cubie.ts';
import { cubeFromBodyMoves, faceletsOfScramble, register, roundTripCheck } from './scramblers.ts';
import { solveTest } from './self-test.ts';

test('a scramble solves the body that was drawn, and is solved in its turn', () => {
  const context = createContext();
  register(context);
  for (let seed = 0; seed < 30; seed++) {
    context.random.setSeed(0, `seed ${seed}`);
    const drawn = randomCube(context.random);
    // The same seed again makes the scrambler draw the same body as above. This works because it
    // draws the body first and the tips afterwards.
    context.random.setSeed(0, `seed ${seed}`);
    const scramble = context.scrMgr.scramble('mpyrso');
    expect(MpyrCubie.MpyrMult(drawn, cubeFromBodyMoves(scramble))).toEqual(new MpyrCubie());
    expect(roundTripCheck(scramble)).toBe(true);
  }
});

test('the self-test finds no fault, and needs no more moves for the pairing than were made', () => {
  const log = vi.spyOn(console, 'log');
  // Undoing six turns takes six moves, so a shortest pairing can't need more. A failed solution is
  // only logged, hence the spy.
  expect(solveTest(6)[0]).toBeLessThanOrEqual(6);
  expect(log).not.toHaveBeenCalled();
});

test('a body is read back from its colours, but not with a sticker changed or two exchanged', () => {
  const { ep, eo, wp, ct, co } = cubeFromBodyMoves("Uw R Bw' L Rw U' Lw B");
  // No turn takes a corner from its tip, so exchanged corners have to be set by hand to test that
  // they are read too.
  const body = new MpyrCubie(ep, eo, wp, ct, co, [1, 0, 3, 2]);
  expect(fromFacelet(body.toFaceCube())).toEqual(body);
  const solved = new MpyrCubie().toFaceCube();
  // In turn: a second R centre in place of F's; two stickers of one corner exchanged, which no
  // twist can do; and 51 colours instead of 52.
  const spoilt = [solved.with(7, 1), solved.with(0, 1).with(24, 0), solved.slice(1)];
  expect(spoilt.map(fromFacelet)).toEqual([-1, -1, -1]);
});

test('tips leave the body as it is, and a turn leaves the face opposite its corner', () => {
  const faces = (text: string) => faceletsOfScramble(text).join('').match(/.{13}/g)!;
  const solved = [...'0123'].map((colour) => colour.repeat(13));
  expect(faces("u r'")).toEqual(solved);
  // The faces stand in the order F, R, D, L, so the untouched third one is D.
  expect(faces('Uw').map((face, at) => face === solved[at])).toEqual([false, false, true, false]);
});
