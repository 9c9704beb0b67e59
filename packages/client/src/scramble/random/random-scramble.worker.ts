/*
 * Answers requests through the dispatcher, giving a provider sixty seconds, and throws unless the
 * result is a generated scramble, so failure records never go back as values.
 */
import { answerRequests } from '../../base/workers/worker-replies.ts';
import type { ScrambleRequest } from '../scramble-providers.ts';
import { dispatchScramble } from './scramble-dispatch.ts';

answerRequests(async ({ request }: { request: ScrambleRequest }) => {
  const result = await dispatchScramble(request, { requestTimeoutMs: 60_000 });
  if (!result.ok || result.kind !== 'generated') throw new Error('Random scramble generation failed');
  return { scramble: result.scramble, metadata: result.metadata };
});
