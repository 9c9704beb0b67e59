/*
 * Checks that a scramble's text undoes the state it was made for. The random source is seeded, a
 * state is drawn, and the source is seeded again so that the registered scrambler draws that state
 * too; its text is then turned out on the stickers. Both `register` calls must come before the
 * first `scrMgr.scramble`. The last-layer types start from an unturned cubie instead and are
 * judged by which pieces they disturb.
 */
import { expect, test } from 'vitest';
import { createContext } from '../context.ts';
import { MgmCubie } from './cubie.ts';
import { solveKlmCubie } from './kilominx-solver.ts';
import { register as registerLastSlot } from './last-slot.ts';
import { randomKilominx, randomMegaminx, register } from './scramblers.ts';

const context = createContext();
const { random, scrMgr } = context;
register(context);
registerLastSlot(context);

const faces = 'U R F L BL BR DR DL DBL B DBR D'.split(' ');

/** Turned by its stickers, without the solvers' tables. */
function after(state: MgmCubie, text: string): MgmCubie {
  // The letters are matched greedily, so `DBL` is one face and not three. `R2'` gives −2 steps.
  for (const [, face, twice, prime] of text.matchAll(/([A-Z]+)(2?)('?)/g))
    state.faceletMove(faces.indexOf(face!), (twice ? 2 : 1) * (prime ? -1 : 1), 0);
  return state;
}

const misplaced = (perm: number[]) => perm.filter((piece, position) => piece !== position);
const turned = (ori: number[]) => ori.flatMap((turn, position) => (turn ? [position] : []));

test('a kilominx scramble solves the corners that were drawn', () => {
  for (let seed = 0; seed < 10; seed++) {
    random.setSeed(0, `seed ${seed}`);
    const drawn = randomKilominx(random);
    // Has to be solved before `after` runs, because that turns `drawn` in place. The second check
    // draws its state afresh for the same reason.
    const inOneFrame = solveKlmCubie(drawn, false);
    random.setSeed(0, `seed ${seed}`);
    const states = [after(drawn, scrMgr.scramble('klmso'))];
    random.setSeed(0, `seed ${seed}`);
    states.push(after(randomKilominx(random), inOneFrame));
    // Edges are left out: `randomKilominx` never draws them.
    expect(states.flatMap(({ corn, twst }) => [...misplaced(corn), ...turned(twst)])).toEqual([]);
  }
  expect(solveKlmCubie(MgmCubie.SOLVED, true)).toBe('');
});

test('a megaminx scramble solves the state that was drawn', () => {
  random.setSeed(0, 'megaminx');
  const drawn = randomMegaminx(random);
  random.setSeed(0, 'megaminx');
  expect(after(drawn, scrMgr.scramble('mgmso')).isEqual(MgmCubie.SOLVED)).toBe(true);
});

test.each([
  ['mlsll', [0, 1, 2, 3, 4, 10], [0, 1, 2, 3, 4, 10]],
  ['mgmll', [0, 1, 2, 3, 4], [0, 1, 2, 3, 4]],
  ['mgmpll', [0, 1, 2, 3, 4], []],
])('%s moves the pieces %j and turns %j', (type, moved, twisted) => {
  random.setSeed(0, type);
  const states = Array.from({ length: 8 }, () => after(new MgmCubie(), scrMgr.scramble(type)));
  // Corners and edges are pooled over eight scrambles, as a single one may leave a piece where it
  // was.
  expect(new Set(states.flatMap(({ corn, edge }) => [corn, edge].flatMap(misplaced)))).toEqual(new Set(moved));
  expect(new Set(states.flatMap(({ twst, flip }) => [twst, flip].flatMap(turned)))).toEqual(new Set(twisted));
});

test('stickers with one colour too often are no state', () => {
  expect(new MgmCubie().fromFacelet(MgmCubie.SOLVED.toFaceCube().with(0, 1))).toBe(-1);
});
