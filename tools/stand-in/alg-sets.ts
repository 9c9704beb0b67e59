/**
 * The algorithm sets of the last layer, made from the app's own case tables. A ZBLL's number is its place there.
 *
 * The tables are imported by path: Vite's configuration leaves packages to Node, which can't run TypeScript.
 */

import { Hono } from 'hono';
import { etag } from 'hono/etag';
import {
  OLL_RECOGNITION_CASES,
  PLL_RECOGNITION_SCRAMBLES,
} from '../../packages/client/src/puzzles/training/recognition-cases.ts';
import { ZBLL_CASES } from '../../packages/client/src/puzzles/training/zbll-cases.ts';
import { refuse } from './requests.ts';

const undoing = (alg: string): string =>
  alg
    .split(' ')
    .reverse()
    .map((move) => (move.endsWith("'") ? move.slice(0, -1) : `${move}'`))
    .join(' ');

const caseOf = (name: string, algs: readonly string[]) => ({
  name,
  setup: undoing(algs[0]!),
  algs: [algs.filter(Boolean).map((alg) => ({ alg }))],
});

function zbllCases() {
  const counts = new Map<string, number>();
  return ZBLL_CASES.map(({ name, solutionAlg }) => {
    const type = name.split(' ')[0]!.replace('aS', 'AS');
    counts.set(type, (counts.get(type) ?? 0) + 1);
    return caseOf(`ZBLL ${type} ${counts.get(type)}`, [solutionAlg]);
  });
}

const SETS = new Map([
  ['oll', () => Object.entries(OLL_RECOGNITION_CASES).map(([name, { alg, alg2 }]) => caseOf(name, [alg, alg2]))],
  ['pll', () => Object.entries(PLL_RECOGNITION_SCRAMBLES).map(([name, algs]) => caseOf(name, Object.values(algs)))],
  ['zbll', zbllCases],
]);

export const algSetRoutes = () =>
  new Hono().get('/v1/alg/sets/3x3/:set', etag(), (context) => {
    const set = context.req.param('set');
    const cases = SETS.get(set) ?? refuse(404, 'not found');
    return context.json({ puzzle: '3x3', set, cases: cases() });
  });
