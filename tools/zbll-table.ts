/**
 * Writes the table of the 472 ZBLL cases: `node tools/run.mjs tools/zbll-table.ts`. It gives the same text every time.
 *
 * The algorithms are the cases' ids, which solves store: a change to this search renames cases in people's statistics.
 * Within a set, the rows of one pattern share their corners and differ in their edges.
 */
import { writeFileSync } from 'node:fs';
import { permutationParity } from '@tavrinel/client/puzzles/cube/facelet-cubies.ts';
import {
  caseKey,
  stateSolvedBy,
  turnedVersions,
  ZBLL_SET_ORIENTATIONS,
} from '@tavrinel/client/puzzles/training/last-layer-fixtures.ts';
import { OLL_CASES } from '@tavrinel/client/puzzles/training/oll-pll-cases.ts';
import { packCubieState, packedCubieToFacelets } from '@tavrinel/client/puzzles/training/packed-cubie.ts';
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { Search } from '@tavrinel/puzzle-math/cube3x3x3/twophase.ts';
import { setNPerm } from '@tavrinel/puzzle-math/permutations.ts';

const LONGEST = 16;
const CODES = 'AsA AsC AsO CsA CsC CsO CxO OsA OsC OsO OxC OxO';

const patternsOfSets: Readonly<Record<string, string>> = {
  H: 'BBFF FBFB RFLF RLFF',
  L: 'FBRL LBFF LFFB LFFR LRFF RFBL',
  Pi: 'BFFB FBFB FRFL FRLF LFRF RFFL',
  S: 'FBBF FBFB FLFR FLRF LFFR LFRF',
  T: 'BBFF FBFB FFLR FLFR RFLF RLFF',
  U: 'BBFF BFFB FFLR FRLF LFFR LRFF',
  aS: 'FBBF FBFB FRFL FRLF LFRF RFFL',
};

/** Corners that look the same from opposite sides leave eight cases instead of twelve. */
const fewerCodes: Readonly<Record<string, string>> = {
  'H BBFF': 'AsA AsC AsO CsC CsO CxO OsO OxO',
  'H FBFB': 'AsA AsC AsO CsO CxO OsC OsO OxC',
};

/** These rows keep the algorithm that was chosen for them. */
const chosenAlgs: Readonly<Record<string, string>> = {
  'H BBFF AsA': "R U R' U R U' R' U R U' R' U R' U' R2 U' R' U R' U R",
  'L FBRL AsA': "F R U R' U' R U' R' U2 R U2 R' U' F'",
  'Pi BFFB AsA': "F R U R' U' R' F' R U2 R' U' R2 U' R2 U2 R",
  'S FBBF AsA': "y2 R' U2 R U F R' U R U' F'",
  'T BBFF AsA': "R U2 R' U' R U' R2 U2 R U R' U R",
  'U BBFF AsA': "R2 B2 R' B2 R' U R U' L U' L' U R'",
  'aS FBBF AsA': "y R2 D R' U R D' R2 U' r' F R F' M'",
  'aS RFFL OxO': "y2 r' F R F' r U R'",
};

/** They belong to how the layer is held, not to the case. */
const outerTurnsOfU = /^U[2']?\s+|\s+U[2']?$/g;

const cornersKey = (state: CubieState) => caseKey(state, 'cp', 'co');
const layerKey = (state: CubieState) => caseKey(state, 'cp', 'co', 'ep');

/** One state of each case of a set, grouped by their corners. */
function casesOfSet(set: string): CubieState[][] {
  const { co, eo } = stateSolvedBy(OLL_CASES.find(({ id }) => id === ZBLL_SET_ORIENTATIONS[set])!.solutionAlg);
  const orders = Array.from({ length: 24 }, (_, rank) => setNPerm([], rank, 4));
  const groups = new Map<string, Map<string, CubieState>>();
  for (const corners of orders) {
    for (const edges of orders.filter((order) => permutationParity(order) === permutationParity(corners))) {
      const state = { cp: [...corners, 4, 5, 6, 7], co, ep: [...edges, 4, 5, 6, 7, 8, 9, 10, 11], eo };
      const group = groups.get(cornersKey(state)) ?? new Map();
      groups.set(cornersKey(state), group.set(layerKey(state), state));
    }
  }
  return [...groups.values()].map((group) => [...group.values()]);
}

/** The shortest that a bounded number of tries finds, from any side; the tries grow until there is one. */
function solve(state: CubieState): string {
  const versions = turnedVersions(state).map((version) => packedCubieToFacelets(packCubieState(version)));
  const search = new Search();
  for (let tries = 2000; ; tries *= 4) {
    let best: string[] | undefined;
    for (const facelets of versions) {
      const answer = search.solution(facelets, best ? best.length - 1 : LONGEST, tries, tries);
      if (!answer.startsWith('Error')) best = answer.trim().replace(outerTurnsOfU, '').split(/\s+/);
    }
    if (best) return best.join(' ');
  }
}

function takeFrom<Item>(items: Item[], isWanted: (item: Item) => boolean): Item {
  const index = items.findIndex(isWanted);
  if (index < 0) throw new Error('No case is left for a name');
  return items.splice(index, 1)[0]!;
}

function rowsOfPattern(names: string[], cases: CubieState[]): [name: string, alg: string][] {
  for (const name of names.filter((name) => chosenAlgs[name]))
    takeFrom(cases, (state) => layerKey(state) === layerKey(stateSolvedBy(chosenAlgs[name]!)));
  return names.map((name) => [name, chosenAlgs[name] ?? solve(takeFrom(cases, () => true))]);
}

function rowsOfSet(set: string, patterns: string[]): [name: string, alg: string][] {
  const groups = casesOfSet(set);
  const wishes = patterns.map((pattern) => {
    const names = (fewerCodes[`${set} ${pattern}`] ?? CODES).split(' ').map((code) => `${set} ${pattern} ${code}`);
    const chosen = names.map((name) => chosenAlgs[name]).find(Boolean);
    const corners = chosen && cornersKey(stateSolvedBy(chosen));
    return { names, cases: corners && takeFrom(groups, ([first]) => cornersKey(first!) === corners) };
  });
  return wishes.flatMap(({ names, cases }) =>
    rowsOfPattern(names, cases || takeFrom(groups, ({ length }) => length === names.length)),
  );
}

const rows = Object.entries(patternsOfSets).flatMap(([set, patterns]) => rowsOfSet(set, patterns.split(' ')));
const quoted = (text: string) => (text.includes("'") ? `"${text}"` : `'${text}'`);

writeFileSync(
  'packages/client/src/puzzles/training/zbll-cases.ts',
  `/** Every last layer with oriented edges and twisted corners. Written by tools/zbll-table.ts, never by hand. */
import { frozenCases } from './trainer-case.ts';

const rows: readonly (readonly [name: string, solutionAlg: string])[] = [
${rows.map((row) => `  [${row.map(quoted).join(', ')}],`).join('\n')}
];

export const ZBLL_CASES = frozenCases(rows.map(([name, solutionAlg]) => ({ id: solutionAlg, name, solutionAlg })));
`,
);
