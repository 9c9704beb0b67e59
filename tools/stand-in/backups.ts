/** One backup of the timer's solves for each account. The text is kept as it came, unread. */
import { Hono } from 'hono';
import type { Accounts } from './accounts.ts';
import { fieldsOf, jsonBody } from './requests.ts';

/**
 * 100 MiB, for the whole request body.
 */
const MAX_BYTES = 100 * 1024 * 1024;

/** By user. */
export type Backups = Map<number, { blob: string; solveCount: number; updatedAt: number }>;

/**
 * The map belongs to the caller, so backups outlive these routes. Each route asks `signedIn`
 * first, which ends a request without a valid token.
 */
export function backupRoutes(accounts: Accounts, backups: Backups): Hono {
  return new Hono()
    .get('/v1/timer/backup', (context) => {
      const backup = backups.get(accounts.signedIn(context).uid);
      if (!backup) return context.json({ exists: false });
      const { blob, ...meta } = backup;
      // With `meta=1` the text is left out; spreading `false` adds nothing.
      return context.json({ exists: true, ...meta, ...(context.req.query('meta') !== '1' && { blob }) });
    })
    .post('/v1/timer/backup', async (context) => {
      const { uid } = accounts.signedIn(context);
      const body = fieldsOf(await jsonBody(context, MAX_BYTES));
      // The fields are read before the entry is set, so a refused one leaves the earlier backup in
      // place.
      backups.set(uid, {
        blob: body.text('blob', /^\{/),
        solveCount: body.integer('solveCount', 0, Number.MAX_SAFE_INTEGER),
        updatedAt: Math.floor(Date.now() / 1000),
      });
      return context.json({ ok: true });
    })
    .delete('/v1/timer/backup', (context) => {
      backups.delete(accounts.signedIn(context).uid);
      return context.json({ ok: true });
    });
}
