import { expect, test } from 'vitest';
import { createContext } from '../context.ts';
import { MpyrCubie, randomCube } from './cubie.ts';
import { cubeFromBodyMoves, faceletsOfScramble, register, roundTripCheck } from './scramblers.ts';

test('a scramble solves the body that was drawn, and is solved in its turn', () => {
  const context = createContext();
  register(context);
  for (let seed = 0; seed < 30; seed++) {
    context.random.setSeed(0, `seed ${seed}`);
    const drawn = randomCube(context.random);
    context.random.setSeed(0, `seed ${seed}`);
    const scramble = context.registry.scramble('mpyrso');
    expect(MpyrCubie.MpyrMult(drawn, cubeFromBodyMoves(scramble))).toEqual(new MpyrCubie());
    expect(roundTripCheck(scramble)).toBe(true);
  }
});

test('tips leave the body as it is, and a turn leaves the face opposite its corner', () => {
  const faces = (text: string) => faceletsOfScramble(text).join('').match(/.{13}/g)!;
  const solved = [...'0123'].map((colour) => colour.repeat(13));
  expect(faces("u r'")).toEqual(solved);
  expect(faces('Uw').map((face, at) => face === solved[at])).toEqual([false, false, true, false]);
});
