/*
 * Checks the search over the cases, what is stored for a selection, and that the pictures can be
 * told apart.
 */
import { expect, test } from 'vitest';
import { caseGroups, casesOfKind, shortCaseName, subsetToStore } from './case-groups.ts';
import { casePicture } from './case-picture.ts';

test.each([
  ['oll', ' SUNE ', ['7', '8', '26', '27']],
  ['oll', '21', ['21']],
  ['pll', 'j', ['Ja', 'Jb']],
  ['pll', '21', []],
] as const)('searching %s for "%s"', (kind, search, found) => {
  expect(caseGroups(kind, search).flatMap(({ cases }) => cases.map(shortCaseName))).toEqual(found);
});

test('none and all are stored as no subset; an unknown id does not stand in for a case left out', () => {
  const all = casesOfKind.pll.map(({ id }) => id);
  // This has as many ids as the whole list, so a comparison of sizes alone would take it for every
  // case.
  const stale = [...all.slice(1), 'gone'];
  const stored = [[], all, ['T', 'Aa'], stale].map((ids) => subsetToStore('pll', new Set(ids)));
  expect(stored).toEqual([undefined, undefined, ['T', 'Aa'], stale]);
});

test.each(['oll', 'pll'] as const)('every %s has a picture of its own, with all nine top stickers in sight', (kind) => {
  const pictures = casesOfKind[kind].map((trainerCase) => casePicture(kind, trainerCase));
  // A set drops equal pictures, so its size falls short as soon as two cases look the same.
  expect(new Set(pictures).size).toBe(pictures.length);
  expect(new Set(pictures.map((picture) => picture.match(/fill="#FEFE00"/g)?.length))).toEqual(new Set([9]));
});
