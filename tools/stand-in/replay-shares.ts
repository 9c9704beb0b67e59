/** Solves that signed-in people have shared: whoever has the id can read one. */
import { randomBytes } from 'node:crypto';
import { Hono } from 'hono';
import type { Accounts } from './accounts.ts';
import { fieldsOf, jsonBody, refuse } from './requests.ts';

const MAX_SHARE_BYTES = 1_000_000;

export function replayShareRoutes(accounts: Accounts): Hono {
  const solvesById = new Map<string, object>();
  return new Hono()
    .post('/v1/timer/replay-shares', async (context) => {
      accounts.signedIn(context);
      const { solve } = await jsonBody(context, MAX_SHARE_BYTES);
      if (typeof solve !== 'object' || !solve) refuse(400, 'invalid solve');
      // The spread gives fieldsOf a plain record to look in. An array gets this far too, and is
      // then refused for want of an event.
      const { text } = fieldsOf({ ...solve });
      text('event', /^[\w-]{1,32}$/);
      // The pattern matches every string, so this asks just that the scramble is a string, empty
      // or not.
      text('scramble', /^/);
      // Nine bytes are 72 bits, which at 6 bits a character make 12 characters without padding.
      const id = randomBytes(9).toString('base64url');
      solvesById.set(id, solve);
      return context.json({ id }, 201);
    })
    .get('/v1/timer/replay-shares/:id', (context) =>
      context.json({ solve: solvesById.get(context.req.param('id')) ?? refuse(404, 'not found') }),
    );
}
