/*
 * Pins the letters that a scramble yields under various settings, the label stripping of
 * multi-blind text, and the checks on stored settings. The memo tests share one helper, which lays
 * the changes over the defaults and flattens the result to a single string. The store tests bring
 * a storage of their own.
 */
import { expect, test } from 'vitest';
import {
  type BldHelperConfig,
  createBldHelperConfigStore,
  DEFAULT_BLD_HELPER_CONFIG as defaults,
} from './bld-helper-config.ts';
import { type BldMemoCell, computeBldHelperMemo, splitMultiScramble } from './bld-memo.ts';

/** A cycle stands in brackets. */
const written = (cells: readonly BldMemoCell[]) =>
  cells.map(({ letter, role }) => ({ start: `(${letter}`, end: `${letter})`, normal: letter })[role]).join('');

function memo(scramble: string, change: Partial<BldHelperConfig> = {}): string {
  const { edges, corners, flips, twists } = computeBldHelperMemo(scramble, { ...defaults, ...change });
  // An empty part still leaves its bar, so a cube with nothing to memorise reads "|||".
  return [written(edges), written(corners), flips, twists].join('|');
}

const long = "R' U' F' R U R' U' R' F R2 U' R' U' R U R' U R U2 F2 R2";

// With skipE 1 the closing G of (GOCG) waits until (QYSQ) is done, hence (GOC(QYSQ)G). In the last
// row the order lacks A: methodOf appends the pieces that an order leaves out, and the cycle is
// broken into there.
test.each<[string, Partial<BldHelperConfig>, string]>([
  ['', {}, '|||'],
  ['U', {}, 'GEC|GDA||'],
  ["R2'  3Rw U", {}, 'GEC|GDA||'],
  ["R U R' U'", {}, '(GQEG)|Y(GEH)||'],
  ["R U R' U'", { keepHueC: true }, '(GQEG)|Y(IDG)||'],
  ["R U R' U'", { skipC: 1 }, '(GQEG)|Y(IDG)||'],
  ["F R U R' U' F'", {}, 'FH|C(GEH)||'],
  [long, {}, 'I(GOCG)(QYSQ)|RWDG(AXA)||'],
  [long, { skipE: 1 }, 'I(GOC(QYSQ)G)|RWDG(AXA)||'],
  ['Rw U', {}, 'QOYG(ECJMF)|(GDAYRH)||'],
  ['r U', { keepHueE: true }, 'QOYG(FDINE)|(GDAYRH)||'],
  ["M' U M' U M' U M' U2 M' U M' U M' U M'", {}, '||FE|'],
  ["R' D' R D R' D' R D U R' D' R D R' D' R D R' D' R D R' D' R D U'", {}, '|||HG'],
  ["M' U M' U M' U M' U2 M' U M' U M' U M'", { eBuf: 'E' }, '||BA|'],
  ["M' U M' U M' U M' U2 M' U M' U M' U M'", { eOrder: 'EFCIKMOQSWY' }, '||FE|'],
  ["R' D' R D R' D' R D U R' D' R D R' D' R D R' D' R D R' D' R D U'", { cBuf: 'G' }, '|||LJ'],
  ['U', { eBuf: 'I', eOrder: 'IKMOQSWYIII' }, '(AGECA)|GDA||'],
])('the memo of "%s" with %o', (scramble, change, expected) => {
  expect(memo(scramble, change)).toBe(expected);
});

test.each([
  ['E', "U D' y'"],
  ['S', "F' B z"],
  ['z', "x y x'"],
  ["Fw' b2 Dw l'", "B' z' F2 z2 U y' R' x"],
])('%s is lettered as %s', (short, spelled) => {
  expect(memo(short)).toBe(memo(spelled));
  // Two texts that were both ignored would agree as well, so an empty memo is ruled out.
  expect(memo(short)).not.toBe('|||');
});

// The first order has 10 letters where 11 are needed. cycleFrom loops until a letter lies on the
// starting piece again, so a letter without a sticker has to throw first.
test.each([{ eOrder: 'GECIKMOQSW' }, { eOrder: 'UECIKMOQSWY' }, { cOrder: 'GADXWRV' }, { cBuf: '?' }, { eBuf: '' }])(
  '%o fails and does not search for ever',
  (change) => expect(() => memo(long, change)).toThrow(/needs 11 letters|No sticker/),
);

test('the cubes of a multi-blind scramble lose their labels, a single line stays whole', () => {
  // The split is at \n alone; trimming removes the \r, and blank lines are dropped.
  expect(splitMultiScramble('Solve 1 of 2: R U\r\n\n solve 2  of 2 ： F\n')).toEqual(['R U', 'F']);
  expect(splitMultiScramble(' Solve 1 of 1: R\n')).toEqual(['Solve 1 of 1: R']);
});

// Fields are checked one by one: in the second row only eOrder survives, cleaned from "g-e" to
// "GE". Its length is not checked here; computeBldHelperMemo would throw for it.
test.each([
  ['{"state":{"config":{"cBuf":"A"}},"version":0}', { cBuf: 'A' }],
  ['{"state":{"config":{"cBuf":"U","eBuf":7,"cOrder":null,"eOrder":"g-e","skipC":"1"}}}', { eOrder: 'GE' }],
  ['{"state"', {}],
  ['null', {}],
])('the stored settings %s are checked, and written back whole', (stored, kept) => {
  let text = stored;
  const setItem = (_: string, value: string) => {
    text = value;
  };
  const store = createBldHelperConfigStore(() => ({ getItem: () => text, setItem }));
  store.hydrate();
  store.setConfig({ skipE: 1 });
  expect(JSON.parse(text)).toEqual({ state: { config: { ...defaults, ...kept, skipE: 1 } }, version: 0 });
});

test('without a storage a change still holds', () => {
  // A browser may throw on the mere access to its storage, so the failure comes from the factory
  // and not from getItem.
  const store = createBldHelperConfigStore(() => {
    throw new Error('denied');
  });
  store.hydrate();
  store.setConfig({ eBuf: 'G' });
  expect(store.read().eBuf).toBe('G');
});
