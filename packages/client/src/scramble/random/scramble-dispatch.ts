/**
 * One request in, one result out: finds the event's provider and runs it within its time.
 *
 * It never throws: every failure comes back as a record with a code, so callers on either side of a worker
 * treat them alike. Providers are loaded when first needed.
 */
import { late } from '../../base/late.ts';
import { normalizeColorNeutralLevel } from '../../catalogue/color-neutral.ts';
import { supportsColorNeutralTraining } from '../../catalogue/cube-orientations.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import {
  type ProvidedScramble,
  resultWithoutWork,
  type ScrambleRequest,
  type ScrambleResult,
  type SharedScrambleProvider,
  scrambleFailure,
  scrambleProviders,
  withGenerationTimeout,
} from '../scramble-providers.ts';

export interface DispatchOptions {
  generateVortalScramble?: (vortalEventId: string, event: TimerEventId) => Promise<ProvidedScramble>;
  /** Runs the shared providers somewhere else than in this thread; trainer cases take no time and stay here. */
  generateSharedScramble?: (
    provider: SharedScrambleProvider,
    event: TimerEventId,
    request: ScrambleRequest,
  ) => Promise<ProvidedScramble>;
  /** Holds a provider's call back until its worker is free. Its time counts from then. */
  inTurn?: (kind: 'vortal' | 'shared', call: () => Promise<ProvidedScramble>) => Promise<ProvidedScramble>;
  /** Aborted once the scramble is no longer wanted; its failure is then no news. */
  signal?: AbortSignal | undefined;
  requestTimeoutMs?: number;
  random?: () => number;
}

const DEFAULT_TIMEOUT_MS = 12_000;

const searchClient = late(() => import('@tavrinel/vortal/search/search-client.ts'));

async function searchScramble(vortalEventId: string): Promise<string> {
  const { randomScrambleForEvent } = await searchClient();
  return (await randomScrambleForEvent(vortalEventId)).toString();
}

async function sharedScramble(provider: SharedScrambleProvider, request: ScrambleRequest, options: DispatchOptions) {
  if (options.generateSharedScramble && provider !== 'trainer-case')
    return options.generateSharedScramble(provider, request.event, request);
  const { runSharedScrambleProvider } = await import('./shared-providers.ts');
  return runSharedScrambleProvider(provider, request.event, request, options.random);
}

export async function dispatchScramble(
  request: ScrambleRequest,
  options: DispatchOptions = {},
): Promise<ScrambleResult> {
  const { event } = request;
  const known = resultWithoutWork(event);
  if (known) return known;
  const entry = scrambleProviders[event];
  if (entry.kind !== 'vortal' && entry.kind !== 'shared') return generateCompoundScramble(event, request, options);

  const { generateVortalScramble = searchScramble, requestTimeoutMs = DEFAULT_TIMEOUT_MS, random } = options;
  // Its turn comes after the screen has been drawn; the code can travel meanwhile. The call reports a failure.
  if (entry.kind === 'vortal' && generateVortalScramble === searchScramble) searchClient().catch(() => {});
  const call = () =>
    withGenerationTimeout(
      entry.kind === 'vortal'
        ? generateVortalScramble(entry.vortalEventId, event)
        : sharedScramble(entry.provider, request, options),
      requestTimeoutMs,
    );
  try {
    const provided = await (options.inTurn ? options.inTurn(entry.kind, call) : call());
    const { scramble: text, metadata } = typeof provided === 'string' ? { scramble: provided } : provided;
    let scramble = text.trim();
    if (!scramble) return scrambleFailure(event, 'empty-result');
    const level = normalizeColorNeutralLevel(request.cnMode);
    if (level !== 'none' && supportsColorNeutralTraining(event)) {
      const { randomColorNeutralTrainingScramble } = await import('../../catalogue/training-rotations.ts');
      scramble = randomColorNeutralTrainingScramble(scramble, level, random);
    }
    const provider = entry.kind === 'vortal' ? 'vortal' : entry.provider;
    return { ok: true, event, kind: 'generated', provider, scramble, ...(metadata && { metadata }) };
  } catch (error) {
    if (!options.signal?.aborted) console.warn(`[timer] ${event} scramble failed:`, error);
    return scrambleFailure(event, 'generation-failed'); // abandoned, late or broken: the caller may try again
  }
}

export async function generateCompoundScramble(
  event: TimerEventId,
  request: ScrambleRequest,
  options: DispatchOptions = {},
): Promise<ScrambleResult> {
  try {
    const { COMPOUND_CHILD_EVENTS, compoundScramble } = await import('./compound-scramble.ts');
    const texts: string[] = [];
    for (const child of COMPOUND_CHILD_EVENTS.get(event) ?? []) {
      const { scramble222Mode } = request;
      const asked: ScrambleRequest =
        child === '222'
          ? { event: child, scramble222Type: 'full', ...(scramble222Mode && { scramble222Mode }) }
          : { event: child };
      const result = await dispatchScramble(asked, options);
      if (!result.ok) return { ...result, event };
      texts.push(result.scramble);
    }
    const scramble = compoundScramble(event, texts, options.random);
    return { ok: true, event, kind: 'generated', provider: 'timer-compound', scramble };
  } catch {
    return scrambleFailure(event, 'generation-failed'); // no code, or a bad random source; the result says so
  }
}
