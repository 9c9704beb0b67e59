/*
 * Checks `fetchAlgSet` against a fake server: the addresses it asks for, its failures, and how it
 * rewrites 3x3, skewb and one-handed sets.
 */
import { expect, test } from 'vitest';
import { fetchAlgSet } from './alg-sets.ts';

function serverOf(sets: Record<string, unknown>) {
  const asked: string[] = [];
  const fetcher = async (address: string) => {
    asked.push(address);
    // "/v1/alg/sets/3x3/oll" splits into an empty text, "v1", "alg", "sets", "3x3" and "oll", so
    // the fourth place on holds the puzzle and the set; a query comes after them.
    const [puzzle, set] = address.split(/[/?]/).slice(4);
    return set! in sets ? Response.json({ puzzle, set, cases: sets[set!] }) : new Response('', { status: 404 });
  };
  return { asked, fetcher };
}

test('addresses carry their revision, and failures name the set', async () => {
  // The "pll" case lists a bare text where a group of entries belongs, which makes the answer
  // invalid.
  const { asked, fetcher } = serverOf({ oll: [], pf: [], pll: [{ name: 'T', algs: ['R'] }] });
  await fetchAlgSet('3x3', 'oll', { fetcher });
  await fetchAlgSet('fto', 'pf', { fetcher, fresh: true });
  expect(asked.join(' ')).toMatch(
    /^\/v1\/alg\/sets\/3x3\/oll \/v1\/alg\/sets\/fto\/pf\?v=2026-08-19-fto-stages&_=\d+$/,
  );
  await expect(fetchAlgSet('3x3', 'zbll', { fetcher })).rejects.toThrow('Failed to load alg 3x3/zbll: HTTP 404');
  await expect(fetchAlgSet('3x3', 'pll', { fetcher })).rejects.toThrow('invalid server answer');
});

test("wide turns are written small, and a skewb's set-up undoes its first algorithm", async () => {
  // The name stays "Rw", since only fields that hold moves are rewritten, even deep inside `meta`.
  const wide = (r: string) => ({
    name: 'Rw',
    algs: [[{ alg: `${r}2' U` }]],
    meta: { optimal: { htm: { scramble: r } } },
  });
  // The first group is empty, so the set-up comes from the second; "[x]" is no plain turn and is
  // only moved.
  const { fetcher } = serverOf({ oll: [wide('Rw')], top: [{ name: 'a', algs: [[], [{ alg: "R1 y2 B' [x]" }]] }] });
  expect((await fetchAlgSet('3x3', 'oll', { fetcher })).cases).toEqual([wide('r')]);
  expect((await fetchAlgSet('skewb', 'top', { fetcher })).cases[0]!.setup).toBe("[x] B y2' R'");
});

test('one-handed algorithms join their CMLL case, if they come', async () => {
  const cmll = [{ name: 'Pi Down Slash', algs: [[{ alg: 'R U F' }, { alg: 'R U2' }]] }];
  const load = async (oneHanded: object) => (await fetchAlgSet('3x3', 'cmll', serverOf({ cmll, ...oneHanded }))).cases;
  const named = (name: string) => ({
    'oh-cmll': [{ name, setup: 'F', algs: [[{ alg: '(R U)F' }], [{ alg: '(R U)2' }]] }],
  });
  // "(R U)F" equals the known "R U F", which gains the tag. "(R U)2" repeats its bracket, so it
  // differs from "R U2" and is added with the set-up of its case.
  expect((await load(named('Pi Backslash')))[0]!.algs).toEqual([
    [{ alg: 'R U F', tags: ['oh'] }, { alg: 'R U2' }, { alg: '(R U)2', setup: 'F', tags: ['oh'] }],
  ]);
  expect(await load({})).toEqual(cmll);
  await expect(load(named('Odd'))).rejects.toThrow('OH CMLL source case has no canonical target: Odd');
});
