/** A short solution of a Square-1 scramble. Each has a worker of its own, so an abandoned one never delays the next. */
import { isRecord, isText } from '../../base/value-checks.ts';
import type { RpcWorker } from '../../base/workers/worker-rpc.ts';
import { formatSq1, isSq1Solved, parseSq1, sq1StateFromAlg } from '../../puzzles/others/square1-state.ts';

const TIMEOUT_MS = 90_000;
const INVALID = 'invalid solver response';

const startScramblerWorker = (): RpcWorker =>
  new Worker(new URL('@tavrinel/scramble-library/workers/scrambler.worker.ts', import.meta.url), {
    type: 'module',
    name: 'scrambler',
  });

/** Slices, and turns that turn something. */
export const countSquare1Moves = (text: string): number =>
  parseSq1(text).filter((token) => (token.kind === 'turn' ? token.top || token.bot : token.kind === 'slice')).length;

export async function solveSquare1Hint(
  scramble: string,
  signal: AbortSignal,
  createWorker = startScramblerWorker,
): Promise<string> {
  if (signal.aborted) throw new Error('cancelled');
  const worker = createWorker();
  const listening = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  try {
    const solution = await new Promise<string>((resolve, reject) => {
      const fail = (reason: string) => reject(new Error(reason));
      timer = setTimeout(fail, TIMEOUT_MS, 'solver timed out');
      signal.addEventListener('abort', () => fail('cancelled'), { signal: listening.signal });
      worker.addEventListener('error', () => fail('solver worker failed'));
      worker.addEventListener('messageerror', () => fail(INVALID));
      worker.addEventListener('message', ({ data }) => {
        if (!isRecord(data) || data.id !== 1) return;
        if (isText(data.result) && !data.error) resolve(data.result);
        else fail(isText(data.error) && data.error ? data.error : INVALID);
      });
      // The solver reads brackets only, and a typed scramble may be compact.
      worker.postMessage({ id: 1, op: 'solve', key: 'sqrs', scramble: formatSq1(scramble) });
    });
    // It also passes over rotations, and then solves another puzzle than the one in the hand.
    if (!isSq1Solved(sq1StateFromAlg(`${scramble}\n${solution}`))) throw new Error(INVALID);
    return solution;
  } finally {
    clearTimeout(timer);
    listening.abort();
    worker.terminate();
  }
}
