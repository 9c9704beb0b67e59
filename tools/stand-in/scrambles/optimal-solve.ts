/**
 * Solutions of 3x3x3 scrambles, as a stream of events.
 *
 * The real server proves its solutions optimal, with tables of gigabytes. These are right and short, but no more.
 */
import { Hono } from 'hono';
import { streamSSE } from 'hono/streaming';
import type { Accounts } from '../accounts.ts';
import { jsonBody, refuse } from '../requests.ts';
import type { Generators } from './generators.ts';

const MAX_SCRAMBLES = 10;

/**
 * Moves are parted by exactly one space. An empty text or a double space yields an empty move,
 * which fails the pattern.
 */
const isFaceTurns = (text: unknown): text is string =>
  typeof text === 'string' && text.split(' ').every((move) => /^[URFDLB][2']?$/.test(move));

export function optimalSolveRoutes(accounts: Accounts, generators: Generators): Hono {
  // Shared by all requests to this route, since they wait for the same thread.
  let underWay = 0;
  return new Hono().post('/v1/scramble/optimal-solve', async (context) => {
    accounts.signedIn(context);
    const { scrambles } = await jsonBody(context);
    if (!Array.isArray(scrambles) || !scrambles.every(isFaceTurns)) refuse(400, 'invalid scrambles');
    // The check above lets an empty list pass, so it is caught here. Both checks come before the
    // stream opens, while a status of 400 can still be sent.
    if (scrambles.length === 0 || scrambles.length > MAX_SCRAMBLES) refuse(400, 'invalid scrambles');

    return streamSSE(context, async (stream) => {
      const send = (event: string, data = {}) => stream.writeSSE({ event, data: JSON.stringify(data) });
      // Takes the count before raising it: the first stream sees 0 and loads, a second one
      // meanwhile sees 1 and is queued.
      const ahead = underWay++;
      try {
        await (ahead > 0 ? send('queued', { ahead }) : send('loading'));
        await send('solving');
        for (const [i, scramble] of scrambles.entries()) {
          // Looked at between scrambles only; a solution already being searched for is not broken
          // off.
          if (stream.aborted) return;
          await send('result', { i, solution: await generators.run('shortSolution', scramble) });
        }
      } catch (error) {
        // The stream has begun by now, so a failure can only be told as an event.
        await send('error', { error: (error as Error).message });
      } finally {
        // Runs after the early return too, or later streams would be told of a queue that has
        // gone.
        underWay--;
      }
    });
  });
}
