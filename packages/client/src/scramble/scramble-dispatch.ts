/**
 * One request in, one result out: finds the event's provider and runs it within its time.
 *
 * It never throws: every failure comes back as a record with a code, so callers on either side of a worker
 * treat them alike. Providers are loaded when first needed.
 */
import type { TimerEventId } from '../catalogue/timer-events.ts';
import { COMPOUND_CHILD_EVENTS, compoundScramble } from './compound-scramble.ts';
import {
  type GeneratedScramble,
  getScrambleProvider,
  type ScrambleCaseMetadata,
  type ScrambleFailure,
  type ScrambleFailureCode,
  type ScrambleRequest,
  type ScrambleResult,
  type SharedScrambleProvider,
  withGenerationTimeout,
} from './scramble-providers.ts';

type Provided = string | { scramble: string; metadata?: ScrambleCaseMetadata };

/**
 * Lets a caller put its own generators in place of those used here, and set its own time limit.
 * Compound events pass the same options on to their children.
 */
export interface DispatchOptions {
  generateVortalScramble?: (vortalEventId: string, event: TimerEventId) => Promise<Provided>;
  generateSharedScramble?: (
    provider: SharedScrambleProvider,
    event: TimerEventId,
    request: ScrambleRequest,
  ) => Promise<Provided>;
  requestTimeoutMs?: number;
  random?: () => number;
}

/**
 * Applies to one generation. A compound event runs its children one after another with a limit for
 * each, so three children may take up to 36 seconds.
 */
const DEFAULT_TIMEOUT_MS = 12_000;

async function searchScramble(vortalEventId: string): Promise<string> {
  const { randomScrambleForEvent } = await import('@tavrinel/vortal/search/search-client.ts');
  return (await randomScrambleForEvent(vortalEventId)).toString();
}

/**
 * Failures count as worth another try unless the caller says otherwise, as it does for an event
 * without a provider.
 */
const failure = (event: TimerEventId, code: ScrambleFailureCode, retryable = true): ScrambleFailure => ({
  ok: false,
  event,
  code,
  retryable,
});

export async function dispatchScramble(
  request: ScrambleRequest,
  options: DispatchOptions = {},
): Promise<ScrambleResult> {
  const { event } = request;
  const entry = getScrambleProvider(event);
  if (!entry) return failure(event, 'unsupported-event', false);
  if (entry.kind === 'manual') return { ok: true, event, kind: 'manual', scramble: '' };
  if (entry.kind === 'compound') return generateCompoundScramble(event, request, options);

  // Being async, this turns a synchronous throw into a rejection, so both kinds of failure reach
  // the catch below by way of the timeout wrapper.
  const provide = async (): Promise<Provided> => {
    if (entry.kind === 'vortal') return (options.generateVortalScramble ?? searchScramble)(entry.vortalEventId, event);
    if (options.generateSharedScramble) return options.generateSharedScramble(entry.provider, event, request);
    // The 2x2x2's own generator, with its choice of lengths, is still to come.
    if (entry.provider === 'wca-pocket') return searchScramble('222');
    throw new Error(`No generator for ${entry.provider}`);
  };
  try {
    const provided = await withGenerationTimeout(provide(), options.requestTimeoutMs ?? DEFAULT_TIMEOUT_MS);
    const { scramble, metadata } = typeof provided === 'string' ? { scramble: provided } : provided;
    // Trimmed before the check, so text of nothing but spaces is reported as 'empty-result' and
    // does not pass for a scramble.
    const text = scramble.trim();
    if (!text) return failure(event, 'empty-result');
    const provider: GeneratedScramble['provider'] = entry.kind === 'vortal' ? 'vortal' : entry.provider;
    // The spread leaves the `metadata` key out altogether when there is none, instead of setting
    // it to undefined.
    return { ok: true, event, kind: 'generated', provider, scramble: text, ...(metadata && { metadata }) };
  } catch (error) {
    console.warn(`[scramble] ${event}:`, error);
    return failure(event, 'generation-failed');
  }
}

/**
 * Draws one scramble for each child event, in order, and has `compoundScramble` make one text of
 * them. An event without listed children goes there with an empty list.
 */
async function generateCompoundScramble(
  event: TimerEventId,
  request: ScrambleRequest,
  options: DispatchOptions,
): Promise<ScrambleResult> {
  const texts: string[] = [];
  for (const child of COMPOUND_CHILD_EVENTS.get(event) ?? []) {
    const { scramble222Mode } = request;
    // Children get a fresh request, not the parent's: the 2x2x2 keeps the chosen mode but is held
    // to type 'full', and the others get their event alone.
    const asked: ScrambleRequest =
      child === '222'
        ? { event: child, scramble222Type: 'full', ...(scramble222Mode && { scramble222Mode }) }
        : { event: child };
    const result = await dispatchScramble(asked, options);
    // The first failed child ends the whole. Its code and `retryable` are kept, but the event
    // becomes the one that was asked for, so the caller never sees a child's name.
    if (!result.ok) return { ...result, event };
    // A manual child succeeds with an empty text, which would leave a hole in the joined scramble.
    if (result.kind === 'manual') return failure(event, 'generation-failed');
    texts.push(result.scramble);
  }
  // The loop above needs no such guard, since `dispatchScramble` reports its failures as records.
  try {
    const scramble = compoundScramble(event, texts, options.random);
    return { ok: true, event, kind: 'generated', provider: 'timer-compound', scramble };
  } catch {
    return failure(event, 'generation-failed'); // a bad random source; the result says so
  }
}
