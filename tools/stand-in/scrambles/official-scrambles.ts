/** Official scrambles: all of one competition, a random sample, or those of one difficulty. */
import { randomInt } from 'node:crypto';
import { Hono } from 'hono';
import { type Fields, fieldsOf, refuse } from '../requests.ts';
import {
  type ArchivedScramble,
  COLOUR_SETS,
  crossLength,
  FAMILY_333,
  isIndexed,
  type ScrambleArchive,
  SLOTS,
  type Slot,
  scrambleLengths,
} from './scramble-archive.ts';

const EVENT = /^[0-9a-z]{2,6}$/;
const DAY = /^\d{4}-\d\d-\d\d$/;
const WORD = /^\w{1,64}$/;
const BIT = /^[01]$/;
/**
 * The whole text must be one of the sets as spelled there: WY passes, YW does not.
 */
const COLOURS = new RegExp(`^(${COLOUR_SETS.join('|')})$`);

/**
 * Without the optimal scramble, o is undefined, and JSON leaves such a field out altogether.
 */
const rowOf = ({ scramble, optimal, competition, e, r, g, n, x }: ArchivedScramble, withOptimal = true) => ({
  ...{ scramble, o: withOptimal ? optimal : undefined },
  ...{ ci: competition.id, cn: competition.name, e, r, g, n, x },
});

const exportRowOf = ({ e, r, g, n, x, scramble }: ArchivedScramble) => ({
  ...{ event_id: e, round_type_id: r, group_id: g },
  ...{ scramble_num: n, is_extra: x === 1, scramble },
});

/**
 * Draws without putting back, so no item comes twice. The list is copied first, because splice
 * would otherwise eat into the caller's. With fewer items than asked for, all of them come, in
 * random order.
 */
function sample<Item>(items: readonly Item[], count: number): Item[] {
  const left = [...items];
  return Array.from({ length: Math.min(count, items.length) }, () => left.splice(randomInt(left.length), 1)[0]!);
}

export function officialScrambleRoutes(archive: ScrambleArchive): Hono {
  function ofCompetition(id: string): Promise<ArchivedScramble[]> {
    const slots = SLOTS.filter(({ competition }) => competition.id === id);
    // An unknown competition is refused before the archive is asked for anything.
    return slots.length > 0 ? archive.read(slots) : refuse(404, 'no scrambles');
  }

  /** A stage that is not indexed has no scrambles. */
  async function ofDifficulty(slots: readonly Slot[], query: Fields, steps: readonly number[]) {
    const [variant, stage] = [query.text('variant', WORD), query.text('stage', WORD)];
    // One matching line is enough: a scramble of three cubes with 19, 20 and 21 moves is found
    // under 20.
    if (variant === 'length')
      return (await archive.read(slots)).filter((row) => scrambleLengths(row).some((length) => steps.includes(length)));
    if (variant !== 'std' || stage !== 'cross') return [];
    const colours = query.text('colors', COLOURS);
    // Filtering the slots before reading matters twice: crossLength needs crosses, which only
    // 3x3x3 scrambles carry, and no scramble is made just to be thrown away. For WY, a row with W
    // 6 and Y 5 counts as 5.
    return (await archive.read(slots.filter(isIndexed))).filter((row) => steps.includes(crossLength(row, colours)));
  }

  return new Hono()
    .get('/v1/wca/scrambles', async (context) => {
      const rows = await ofCompetition(fieldsOf(context.req.query()).text('compId', /^[\w-]{1,32}$/));
      return context.json(rows.map((row) => ({ ...exportRowOf(row), optimal_scramble: row.optimal })));
    })
    .get('/api/v0/competitions/:id/scrambles', async (context) =>
      context.json((await ofCompetition(context.req.param('id'))).map(exportRowOf)),
    )
    .get('/v1/wca/scrambles/random', async (context) => {
      const query = fieldsOf(context.req.query());
      const event = query.text('event', EVENT);
      const count = query.integer('count', 1, 200);
      // Days are compared as text, which works because year, month and day stand in that order
      // with leading zeros. The defaults leave both ends open: 2021-05-01 comes after the empty
      // text and before 9.
      const [from = '', to = '9'] = [query.optionalText('from', DAY), query.optionalText('to', DAY)];
      // "5,6" becomes [5, 6]. Without the parameter it stays undefined, and that decides below how
      // the sample is drawn.
      const steps = query
        .optionalText('steps', /^\d{1,3}(,\d{1,3})*$/)
        ?.split(',')
        .map(Number);
      const withOptimal = query.optionalText('optimal', BIT) === '1';
      // The flag widens the search only for an event that is itself in the family; for 222 it
      // changes nothing.
      const events = query.optionalText('family', BIT) === '1' && FAMILY_333.includes(event) ? FAMILY_333 : [event];

      const slots = SLOTS.filter(({ e, competition: { date } }) => events.includes(e) && date >= from && date <= to);
      // With steps, each candidate must be read before it is known to fit, so the sample comes
      // last. Without them the slots are sampled first, and at most count scrambles need to be
      // made.
      const rows = steps
        ? sample(await ofDifficulty(slots, query, steps), count)
        : await archive.read(sample(slots, count));
      if (rows.length === 0) refuse(404, 'no scrambles');
      return context.json({ scrambles: rows.map((row) => rowOf(row, withOptimal)) });
    })
    .get('/v1/wca/scrambles/by-difficulty', async (context) => {
      const query = fieldsOf(context.req.query());
      const event = query.optionalText('event', EVENT);
      // One name a line; without names, every competition passes the filter below.
      const names = query.optionalText('names', /./)?.split('\n');
      const pageSize = query.integer('pageSize', 1, 200, 50);

      // Without an event, the whole 3x3x3 family is searched.
      const slots = SLOTS.filter(
        ({ e, competition }) =>
          (event ? e === event : FAMILY_333.includes(e)) && (names?.includes(competition.name) ?? true),
      );
      const rows = await ofDifficulty(slots, query, [query.integer('bin', 0, 500)]);
      // The total counts every match, while only the first pageSize of them are sent, in the order
      // of the slots.
      const scrambles = rows.slice(0, pageSize).map((row) => rowOf(row));
      return context.json({ total: rows.length, page: 1, pageSize, scrambles });
    });
}
