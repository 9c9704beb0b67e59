/** Ranks among made-up results: in each event they begin at a round time, and grow denser from there. */
import { Hono } from 'hono';
import { type Fields, fieldsOf, jsonBody, refuse } from './requests.ts';

// biome-ignore format: the best single of each event, in seconds
const BEST = new Map([
  ['222', 0.5], ['333', 3], ['444', 15], ['555', 30], ['666', 60], ['777', 90], ['333oh', 6], ['333fm', 0.15],
  ['333bf', 12], ['444bf', 50], ['555bf', 120], ['333mbf', 100], ['minx', 20], ['pyram', 1], ['clock', 2],
  ['skewb', 1], ['sq1', 3], ['magic', 0.5], ['mmagic', 1.5],
]);
const WORLD_TOTAL = 200_000;
const MOST_ITEMS = 500;

/** Every continent has a fifth of the world's results, and every country a fiftieth. */
function rankOf(fields: Fields, valueName: string) {
  const best = BEST.get(fields.text('event', /^\w+$/)) ?? refuse(400, 'invalid event');
  const isAverage = fields.text('type', /^(single|average)$/) === 'average';
  const country = fields.optionalText('country', /^[A-Za-z]{2}$/)?.toUpperCase();
  const behind = Math.max(0, fields.integer(valueName, 1, 1e10) / (best * (isAverage ? 120 : 100)) - 1);
  const share = behind ** 3 / (behind ** 3 + 500);
  const among = (total: number) => ({ rank: 1 + Math.floor(share * total), total });
  const regional = { national: among(WORLD_TOTAL / 50), continental: among(WORLD_TOTAL / 5), country };
  return { ...among(WORLD_TOTAL), ...(country && regional) };
}

export const rankRoutes = () =>
  new Hono()
    .get('/v1/wca/rank-for', (context) => {
      const fields = fieldsOf(context.req.query());
      fields.integer('v', 2, 2);
      fields.optionalText('exclude_comp', /^\w+$/);
      return context.json(rankOf(fields, 'centis'));
    })
    .post('/v1/wca/rank-for-batch', async (context) => {
      const body = await jsonBody(context, 65_536);
      fieldsOf(body).optionalText('excludeComp', /^\w+$/);
      const { items } = body;
      if (!Array.isArray(items) || items.length > MOST_ITEMS) refuse(400, 'invalid items');
      return context.json({ results: items.map((item) => rankOf(fieldsOf({ ...item }), 'value')) });
    });
