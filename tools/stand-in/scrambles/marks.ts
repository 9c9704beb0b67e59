/** The marks that people leave on official scrambles they have solved: one a person and scramble. */
import { type Context, Hono } from 'hono';
import type { Accounts } from '../accounts.ts';
import { type Fields, fieldsOf, jsonBody } from '../requests.ts';

interface Mark {
  /**
   * The id given in the session, or "u" and the user's number for a person who has none, such as
   * u2.
   */
  wcaId: string;
  name: string;
  country: string;
  /**
   * Hundredths of a second, or null when the request gives null for it.
   */
  timeCs: number | null;
  createdAt: number;
}

/**
 * In hundredths of a second: 36,000,000 / 100 / 3600 makes 100 hours.
 */
const MAX_TIME_CS = 36_000_000;

/**
 * No pattern lets a slash through, so two different scrambles cannot share a key. An example is
 * MadeupLakeOpen2021/333/f/A/0/1. The group may be empty, and its place between the slashes stays.
 */
const keyOf = ({ text, integer }: Fields): string =>
  [
    ...[text('ci', /^[\w-]{1,32}$/), text('e', /^[0-9a-z]{2,6}$/), text('r', /^[0-9a-z]$/)],
    ...[text('g', /^[0-9A-Za-z]{0,3}$/), integer('x', 0, 1), integer('n', 1, 999)],
  ].join('/');

export function markRoutes(accounts: Accounts): Hono {
  const marksByKey = new Map<string, Map<number, Mark>>();

  /** Answers when the user's mark was first made, or null if there is none. */
  async function write(context: Context, mayCreate: boolean): Promise<number | null> {
    const { uid, wcaId, name } = accounts.signedIn(context);
    const body = await jsonBody(context);
    const fields = fieldsOf(body);
    const key = keyOf(fields);
    const country = fields.text('country', /^([A-Z]{2})?$/);
    const timeCs = body.timeCs === null ? null : fields.integer('timeCs', 1, MAX_TIME_CS);

    const marks = marksByKey.get(key) ?? new Map<number, Mark>();
    // Nothing has been stored yet, so an update without an earlier mark leaves no empty map
    // behind.
    if (!mayCreate && !marks.has(uid)) return null;
    // Marking again replaces time, name and country, but keeps the moment of the first mark.
    const createdAt = marks.get(uid)?.createdAt ?? Date.now();
    marksByKey.set(key, marks.set(uid, { wcaId: wcaId ?? `u${uid}`, name, country, timeCs, createdAt }));
    return createdAt;
  }

  return new Hono()
    .get('/v1/scramble-marks', (context) => {
      const marks = [...(marksByKey.get(keyOf(fieldsOf(context.req.query())))?.values() ?? [])];
      return context.json({ count: marks.length, marks });
    })
    .post('/v1/scramble-marks', async (context) => context.json({ ok: true, createdAt: await write(context, true) }))
    .patch('/v1/scramble-marks', async (context) => {
      // Null here means that there was no mark to change; the answer is still ok, with updated
      // false.
      const createdAt = await write(context, false);
      return context.json({ ok: true, createdAt, updated: createdAt !== null });
    });
}
