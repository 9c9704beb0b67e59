/** The algorithm sets of the last layer, made from the app's own case tables. A ZBLL's number is its place there. */
import { invertAlgText } from '@tavrinel/client/puzzles/notation/invert-alg-text.ts';
import {
  OLL_RECOGNITION_CASES,
  PLL_RECOGNITION_SCRAMBLES,
} from '@tavrinel/client/puzzles/training/recognition-cases.ts';
import { ZBLL_CASES } from '@tavrinel/client/puzzles/training/zbll-cases.ts';
import { Hono } from 'hono';
import { etag } from 'hono/etag';
import { refuse } from './requests.ts';

const caseOf = (name: string, algs: readonly string[]) => ({
  name,
  setup: invertAlgText(algs[0]!),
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
