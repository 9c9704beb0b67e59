/** Asks the server for the shortest scramble to a state. It answers with a stream of events, since it may take long. */
import { asRecord, isFiniteNumber, isText } from '../../base/value-checks.ts';
import type { Fetcher } from '../../server/request.ts';
import { inverseOf, toPlainHtm333 } from './plain-face-turns.ts';

/** A server at work keeps sending. */
const SILENCE_MS = 60_000;

/** Hours of progress. Bytes that never let up would leave the page's timers no turn, whatever events they hold. */
const MAX_ANSWER_BYTES = 2 ** 20;

export class CloudOptimalScrambleHttpError extends Error {
  override readonly name = 'CloudOptimalScrambleHttpError';

  constructor(
    readonly status: number,
    message: unknown,
  ) {
    super(isText(message) && message ? message : `HTTP ${status}`);
  }
}

export class StalledStreamError extends Error {
  override readonly name = 'StalledStreamError';
}

/** How far the server is; `ahead` counts the requests before this one. */
type SolvePhase = { phase: 'loading' | 'solving' } | { phase: 'queued'; ahead: number };

export interface ServerSolveOptions {
  url: string;
  headers: Record<string, string>;
  fetcher: Fetcher;
  signal: AbortSignal;
  onPhase?: (phase: SolvePhase) => void;
}

/** Nothing for the events that only tell how far the server is: those are reported. */
function solutionIn(event: string, onPhase: ServerSolveOptions['onPhase']): string | undefined {
  const fields = (name: string) =>
    event.split('\n').flatMap((line) => (line.startsWith(name) ? line.slice(name.length).trim() : []));
  const data = fields('data:').join('');
  if (!data) return undefined;
  const { error, ahead, i, solution } = asRecord(JSON.parse(data));
  const name = fields('event:').at(-1);
  if (name === 'error') throw new Error(isText(error) && error ? error : 'solve failed');
  if (name === 'loading' || name === 'solving') onPhase?.({ phase: name });
  if (name === 'queued') onPhase?.({ phase: name, ahead: isFiniteNumber(ahead) ? ahead : 0 });
  return typeof i === 'number' && isText(solution) ? solution : undefined;
}

export async function streamServerSolve(scramble: string, options: ServerSolveOptions) {
  const { url, headers, fetcher, signal, onPhase } = options;
  const body = JSON.stringify({ scrambles: [await toPlainHtm333(scramble)] });
  signal.throwIfAborted();
  const request = new AbortController();
  const passOnAbort = () => request.abort(signal.reason);
  signal.addEventListener('abort', passOnAbort);

  async function unlessSilent<Value>(awaited: Promise<Value>): Promise<Value> {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const silence = new Promise<never>((_, reject) => {
      timer = setTimeout(() => reject(new StalledStreamError('stream stalled')), SILENCE_MS);
    });
    return Promise.race([awaited, silence]).finally(() => clearTimeout(timer));
  }

  try {
    const response = await unlessSilent(fetcher(url, { method: 'POST', headers, body, signal: request.signal }));
    if (!response.ok || !response.body) {
      const refusal = await unlessSilent(response.json().catch(() => ({ error: response.statusText })));
      throw new CloudOptimalScrambleHttpError(response.status, asRecord(refusal).error);
    }
    const reader = response.body.getReader();
    const decoder = new TextDecoder();
    let received = 0;
    for (let unfinished = ''; ; ) {
      const { done, value } = await unlessSilent(reader.read());
      if (done) throw new Error('stream ended without a solution');
      received += value.length;
      if (received > MAX_ANSWER_BYTES) throw new Error('answer without an end');
      // What has arrived before holds no event's end, or the beginning of one.
      const seam = Math.max(0, unfinished.length - 3);
      const events = (unfinished.slice(seam) + decoder.decode(value, { stream: true })).split(/\r?\n\r?\n/);
      events[0] = unfinished.slice(0, seam) + events[0];
      unfinished = events.pop()!;
      for (const event of events) {
        const solution = solutionIn(event, onPhase);
        if (solution === undefined) continue;
        const optimal = inverseOf(solution);
        return { scramble: optimal, moves: optimal.match(/\S+/g)?.length ?? 0 };
      }
    }
  } finally {
    signal.removeEventListener('abort', passOnAbort);
    request.abort();
  }
}
