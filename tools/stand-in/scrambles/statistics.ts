/** The static files that tell which difficulties there are, counted from the very scrambles that are served. */
import { Hono } from 'hono';
import {
  type ArchivedScramble,
  COLOUR_SETS,
  crossLength,
  FAMILY_333,
  isIndexed,
  type ScrambleArchive,
  SLOTS,
  scrambleLengths,
} from './scramble-archive.ts';

/** An item is filed under each of its keys, and each file is summed up. */
function fileBy<Item, Summary>(
  items: readonly Item[],
  keysOf: (item: Item) => readonly (string | number)[],
  sumUp: (filed: Item[], key: string | number) => Summary,
): Record<string, Summary> {
  // Keys come from the items themselves, so no file is ever empty, and sumUp may take a minimum
  // without a check. An item with two keys lands in two files, and within each file the items keep
  // their order.
  const keys = [...new Set(items.flatMap(keysOf))];
  return Object.fromEntries(
    keys.map((key) => [
      key,
      sumUp(
        items.filter((item) => keysOf(item).includes(key)),
        key,
      ),
    ]),
  );
}

/**
 * Every row must have crosses, and there must be at least one row, or the minimum would be
 * Infinity. If the shortest of W and Y is 5 in one row and 7 in another, WY ranges from 5 to 7.
 */
function crossRanges(rows: readonly ArchivedScramble[]) {
  const ranges = COLOUR_SETS.map((colours) => {
    const lengths = rows.map((row) => crossLength(row, colours));
    return [colours, { min: Math.min(...lengths), max: Math.max(...lengths) }];
  });
  return { variants: { std: { data: { cross: Object.fromEntries(ranges) } } } };
}

/**
 * Each length is its own key, so lengths 19, 20 and 20 give 19: 1 and 20: 2. A scramble of several
 * cubes adds one length for each.
 */
const lengthCounts = (rows: readonly ArchivedScramble[]) => ({
  counts: fileBy(
    rows.flatMap(scrambleLengths),
    (length) => [length],
    (same) => same.length,
  ),
});

/**
 * A scramble is known throughout by its position in rows. All parts must therefore be built from
 * the same array in the same order, or the ids in the samples would point to the wrong entries of
 * idMeta.
 */
function examplesOf(rows: readonly ArchivedScramble[]) {
  // Finds the row by identity, which works because fileBy hands on the same objects and never
  // copies.
  const samples = (filed: readonly ArchivedScramble[]) =>
    filed.map((row) => [String(rows.indexOf(row)), row.scramble, row.optimal]);
  // Groups all rows by their value in one metric: rows with 8, 9 and 8 moves make a bin 8 of two
  // and a bin 9 of one.
  const binsOf = (metric: string | number) => fileBy(rows, (row) => [row.steps![metric]!], samples);
  return {
    types: fileBy(rows, (row) => row.types!, samples),
    metrics: fileBy(
      rows,
      (row) => Object.keys(row.steps!),
      (_, metric) => ({ bins: binsOf(metric) }),
    ),
    bins: binsOf('htm'),
    idMeta: Object.fromEntries(rows.map(({ competition, e, n, r, g, x }, id) => [id, [competition.id, e, n, r, g, x]])),
    comps: Object.fromEntries(rows.map(({ competition }) => [competition.id, [competition.name]])),
  };
}

export function statisticsRoutes(archive: ScrambleArchive): Hono {
  // Reading makes whatever has not been made yet, so the first request waits for the generators
  // and later ones find the scrambles ready.
  const ofEvents = (...events: string[]) => archive.read(SLOTS.filter(({ e }) => events.includes(e)));
  return new Hono()
    .get('/stats/scramble/steps/steps_layout.json', (context) => context.json({ variants: { std: { cross: {} } } }))
    .get('/stats/scramble/distribution.json', async (context) => {
      // Only indexed slots, since crossRanges cannot do without crosses. Each row is filed twice,
      // for example under wca and wca_333oh, so wca spans all events.
      const rows = await archive.read(SLOTS.filter(isIndexed));
      return context.json({ sets: fileBy(rows, ({ e }) => ['wca', `wca_${e}`], crossRanges) });
    })
    .get('/stats/scramble/event_lengths.json', async (context) =>
      context.json({ events: fileBy(await ofEvents(...FAMILY_333, '333mbf'), ({ e }) => [e], lengthCounts) }),
    )
    .get('/stats/scramble/puzzle_examples.json', async (context) =>
      context.json({ puzzles: { '222': examplesOf(await ofEvents('222')) } }),
    );
}
