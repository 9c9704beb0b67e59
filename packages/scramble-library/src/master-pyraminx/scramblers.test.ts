import { expect, test } from 'vitest';
import { createContext } from '../context.ts';
import { MpyrCubie, randomCube } from './cubie.ts';
import { cubeFromBodyMoves, register, roundTripCheck } from './scramblers.ts';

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
