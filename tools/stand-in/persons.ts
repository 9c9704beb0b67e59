/** People with official results: made up, as their names and their ids from the year 2099 say. */
import { gzipSync } from 'node:zlib';
import { Hono } from 'hono';
import { USERS } from './accounts.ts';
import { fieldsOf, refuse } from './requests.ts';

/**
 * The first is the user who can sign in, taken from there so that both agree on id and name. Two
 * share the name "Made-up Turner", so only the id tells them apart.
 */
const PERSONS: readonly (readonly [wcaId: string, name: string, iso2: string])[] = [
  [USERS[0].wcaId!, USERS[0].name, 'CN'],
  ['2099MADE02', 'Made-up Rival', 'US'],
  ['2099MADE03', 'Made-up Islander (虚构岛民)', 'TW'],
  ['2099MADE04', 'Made-up Müller', 'DE'],
  ['2099MADE05', 'Made-up Sprinter', 'AU'],
  ['2099MADE06', 'Made-up Turner', 'BR'],
  ['2099MADE07', 'Made-up Turner', 'ZA'],
  ['2099MADE08', 'Made-up Veteran', 'PL'],
];

/** Everybody has the same: two rounds that are over, and one that does not count yet. -1 is a DNF, 0 no attempt. */
const RESULTS = [
  { event_id: '333', live: false, attempts: [1105, 1240, 1312, -1, 1198], average: 1250 },
  { event_id: '333', live: false, attempts: [1420, 1388, 1651, 1502, 1476], average: 1466 },
  { event_id: '333', live: true, attempts: [980, 1290, 0, 0, 0], average: 0 },
  { event_id: '222', live: false, attempts: [412, 530, 388, 601, 475], average: 472 },
];

const entryOf = ([wca_id, name, country_iso2]: (typeof PERSONS)[number]) => ({
  person: { wca_id, name, country_iso2 },
});
/**
 * `refuse` doesn't return, so callers get a person or the request ends with a 404.
 */
const personWith = (id: string) => PERSONS.find(([wcaId]) => wcaId === id) ?? refuse(404, 'person not found');

/**
 * The search file is sent as gzip content, without a content encoding, so the browser doesn't
 * unpack it and the reader must.
 */
export const personRoutes = () =>
  new Hono()
    .get('/stats/persons_search.json.gz', (context) =>
      context.body(new Uint8Array(gzipSync(JSON.stringify(PERSONS))), 200, { 'Content-Type': 'application/gzip' }),
    )
    .get('/api/v0/persons', (context) => {
      // Both sides are in lower case, and id and name are searched as one text: "turner" finds two
      // people, "made06" one. A blank query is refused.
      const query = fieldsOf(context.req.query()).text('q', /\S/).toLowerCase();
      return context.json(PERSONS.filter(([id, name]) => `${id} ${name}`.toLowerCase().includes(query)).map(entryOf));
    })
    .get('/api/v0/persons/:id', (context) => context.json(entryOf(personWith(context.req.param('id')))))
    .get('/v1/wca/person-page', (context) => {
      const fields = fieldsOf(context.req.query());
      // Called for its check alone: only version 1 is accepted.
      fields.integer('v', 1, 1);
      // Also just a check, of the id's form and then of its owner, as the results are the same for
      // everybody.
      personWith(fields.text('wcaId', /^\d{4}[A-Z]{4}\d{2}$/));
      return context.json({ results: RESULTS });
    });
