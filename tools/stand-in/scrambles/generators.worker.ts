/** The thread in which the stand-in makes, measures and shortens scrambles. */
import { parentPort } from 'node:worker_threads';
import { classify222State, is222Family } from '@tavrinel/client/difficulty/cube222/cube222-families.ts';
import { METRIC_RANGES_222, measure222 } from '@tavrinel/client/difficulty/cube222/cube222-metrics.ts';
import { parse222Scramble } from '@tavrinel/client/difficulty/cube222/cube222-model.ts';
import { solve222InStyle } from '@tavrinel/client/difficulty/cube222/cube222-scrambles.ts';
import { fromScramble, Search } from '@tavrinel/puzzle-math/cube3x3x3/twophase.ts';
import { scramblerFor } from '@tavrinel/vortal/search/event-scramblers.ts';
import { enterWorker } from '@tavrinel/vortal/search/inside-worker.ts';
import { crossLengths } from './cross-lengths.ts';

/** A scramble, and as much as can truly be told of it. */
export interface MeasuredScramble {
  readonly scramble: string;
  /** A shortest scramble to the same state. */
  readonly optimal?: string;
  /** The fewest moves to the cross of each colour. */
  readonly crosses?: Readonly<Record<string, number>>;
  /** Moves by metric. */
  readonly steps?: Readonly<Record<string, number>>;
  /** The case sets that it belongs to. */
  readonly types?: readonly string[];
}

const MULTI_BLIND_CUBES = 3;
/** About a quarter of a second. */
const SHORTENING_PROBES = 5000;

const draw = async (event: string) => (await scramblerFor(event).generate()).toString();

function measured222(scramble: string): MeasuredScramble {
  const state = parse222Scramble(scramble)!;
  return {
    scramble,
    optimal: solve222InStyle(scramble, 'optimal')!,
    steps: Object.fromEntries(Object.keys(METRIC_RANGES_222).map((metric) => [metric, measure222(state, metric)!])),
    types: Object.entries(classify222State(state)).flatMap(([type, belongs]) => (belongs ? [type] : [])),
  };
}

const jobs = {
  /** Draws until a 2x2x2 scramble belongs to a case set; only for sets that are not rare. */
  async scramble222Of(type: string): Promise<MeasuredScramble> {
    for (;;) {
      const scramble = await draw('222');
      if (is222Family(scramble, type)) return measured222(scramble);
    }
  },
  async scramble(event: string): Promise<MeasuredScramble> {
    if (event === '333mbf') {
      const lines = await Promise.all(Array.from({ length: MULTI_BLIND_CUBES }, () => draw(event)));
      return { scramble: lines.join('\n') };
    }
    const scramble = await draw(event);
    if (event === '222') return measured222(scramble);
    return event.startsWith('333') ? { scramble, crosses: crossLengths(scramble) } : { scramble };
  },

  /** The shortest solution that the two-phase search finds in a moment; mostly a move or two above the optimum. */
  shortSolution: (scramble: string): string =>
    new Search().solution(fromScramble(scramble), 21, 1e9, SHORTENING_PROBES).trim().replace(/\s+/g, ' '),
};

export type Jobs = typeof jobs;

enterWorker();
parentPort!.on('message', async ({ name, input }: { name: keyof Jobs; input: string }) => {
  parentPort!.postMessage(await jobs[name](input));
});
