/*
 * Checks that the app's lookups name each case of the served sets. The routes answer in memory
 * through the app's own loader, which both the lookups and the test use, so no server has to run.
 */
import { faceletCubeFromScramble } from '@tavrinel/client/puzzles/cube/facelet-cube.ts';
import { fetchAlgSet } from '@tavrinel/client/recon/analysis/cases/alg-sets.ts';
import { CaseLookups } from '@tavrinel/client/recon/analysis/cases/case-lookups.ts';
import { expect, test } from 'vitest';
import { algSetRoutes } from './alg-sets.ts';

const server = algSetRoutes();
const load = (puzzle: string, set: string) =>
  fetchAlgSet(puzzle, set, { fetcher: async (address) => server.request(address) });
const lookups = new CaseLookups(load);

test.each([
  ['oll', 57, lookups.ollCaseName],
  ['pll', 21, lookups.pllCaseName],
  ['zbll', 472, lookups.zbllCaseName],
])('each %s case is known again, on any face and however its layer is turned', async (set, count, nameOf) => {
  const { cases } = await load('3x3', set);
  // Distinct names are counted, so a duplicate fails as well as a missing case.
  expect(new Set(cases.map(({ name }) => name)).size).toBe(count);
  for (const [place, { name, setup }] of cases.entries()) {
    // The place varies the grip and turns: place 8 gives "z2 U' … U", with the setup between.
    const [grip, turns] = [['', 'z2', 'x y', "x'", 'z', "z' y2", 'y'][place % 7], ['U', 'U2', "U'"]];
    // A ZBLL may be two twisted corners, which only the way of holding the cube assigns to a face.
    const tilt = set === 'zbll' ? '' : 'x z';
    const cube = faceletCubeFromScramble(3, `${grip} ${turns[place % 3]} ${setup} ${turns[place % 2]} ${tilt}`);
    expect(await nameOf(cube)).toBe(name);
  }
});
