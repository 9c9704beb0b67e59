/*
 * Checks which layers of the Ghost puzzle can turn in a given pose, and how the twister refuses
 * blocked moves. A push that cannot be carried out throws, while a single twist returns false. One
 * model is shared, so each test begins with a setup that starts it afresh.
 */
import { expect, test } from 'vitest';
import { GhostModel } from './ghost-model.ts';
import { formatGhostMove, parseGhostMoves } from './ghost-notation.ts';
import { ghostMoveLayers } from './ghost-pose.ts';

const ghost = new GhostModel();
const everyFamily = 'U D R L F B Uw Dw Rw Lw Fw Bw M E S x y z';

test.each([
  ['', 'U D Uw Dw E x y z'],
  ['U29°', 'U D Uw Dw E x y z'],
  ['U29° D35° R F', everyFamily],
])('after "%s" these can turn: %s', (text, families) => {
  ghost.twister.setup(text);
  const free = parseGhostMoves(everyFamily).filter((move) => ghostMoveLayers(ghost.pose, move));
  expect(free.map(formatGhostMove).join(' ')).toBe(families);
});

test('a move is tried on the pose that the running and the waiting moves will leave', () => {
  const { twister, history } = ghost;
  twister.setup('');
  twister.push('U29° D35°');
  // The whole batch is refused, not just its F: the history checked below holds neither this R nor
  // the U1°.
  expect(() => twister.push('R U1° F')).toThrow('Ghost layers are not aligned for F');
  twister.push('R180° U90°');
  expect(twister.twist({ family: 'F', degrees: 90 }, true, false)).toBe(false);
  expect(twister.twist({ family: 'F', degrees: -45 }, true, true)).toBe(true);
  // F has just stopped halfway, at 45°, so U is blocked.
  expect(twister.twist({ family: 'U', degrees: 90 }, true, true)).toBe(false);
  expect(history.moves.join(' ')).toBe("U29° D35° R2 U F45°'");
  expect(() => twister.twist({ family: 'U', degrees: 0.5 }, true, true)).toThrow('Invalid Ghost move');
});

test('it is solved however it is held', () => {
  ghost.twister.setup('x y');
  expect(ghost.complete).toBe(true);
});
