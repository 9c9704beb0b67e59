/*
 * Checks that the dispatcher yields well-formed kilominx and mpyram scrambles, that the provider
 * refuses other names, and that the library's kilominx and the pictured one agree on their turns.
 */
import { MgmCubie } from '@tavrinel/scramble-library/megaminx/cubie.ts';
import { solveKlmCubie } from '@tavrinel/scramble-library/megaminx/kilominx-solver.ts';
import { toVortalNotation } from '@tavrinel/vortal/notation/kilominx-faces.ts';
import { puzzles } from '@tavrinel/vortal/puzzles/catalogue.ts';
import { expect, test } from 'vitest';
import { generateQuarnelNonWcaTimerScramble } from './nonwca-scrambles.ts';
import { dispatchScramble } from './scramble-dispatch.ts';

test.each([
  ['kilominx', /^([A-Z]{1,3}2?'?( |$)){15,}$/],
  ['mpyram', /^([ULRB]w?'?( |$)){6,}([lrbu]'?( |$)){0,4}$/],
] as const)('the event %s has scrambles', async (event, notation) => {
  expect(await dispatchScramble({ event })).toMatchObject({ ok: true, scramble: expect.stringMatching(notation) });
});

// The first is a library type, not an event; the second is inherited by plain objects, so a lookup
// that went beyond own keys would accept it.
test.each(['klmso', 'toString'])('%s is no event of this provider', async (event) => {
  await expect(generateQuarnelNonWcaTimerScramble(event)).rejects.toThrow(`cannot generate event: ${event}`);
});

test('the kilominx that is pictured turns as the one that is scrambled', async () => {
  const faces = 'U R F L BL BR DR DL DBL B DBR D'.split(' ');
  const state = faces.reduce((cubie, _, face) => cubie.faceletMove(face, 1, 0), new MgmCubie());
  const pictured = (await puzzles.kilominx.kpuzzle()).defaultPattern();
  // The same twelve turns, then the solver's answer to them: the corners come home only if both
  // models turn alike.
  const solved = pictured.applyAlg(toVortalNotation(`${faces.join(' ')} ${solveKlmCubie(state, true)}`));
  expect(solved.patternData.CORNERS).toEqual(pictured.patternData.CORNERS);
});
