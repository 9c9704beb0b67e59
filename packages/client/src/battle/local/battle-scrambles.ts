/** A battle's request for its next scramble, which ends once: with the answer, a failure, an abort or the time-out. */
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import type { ScrambleSourceSnapshot } from '../../records/timer-records.ts';
import type { CompetitionScramble } from '../../scramble/official/official-rows.ts';

export interface LocalBattleScramble {
  readonly scramble: string;
  readonly source?: ScrambleSourceSnapshot;
  /** Where an official scramble was used. */
  readonly wca?: CompetitionScramble;
}

export type LocalBattleScrambleProvider = (event: TimerEventId, signal: AbortSignal) => Promise<LocalBattleScramble>;

const TIMEOUT_MS = 12_000;

/** A generator that fails may answer with a notice in place of moves. */
const isUsable = ({ scramble }: LocalBattleScramble) => scramble.trim() !== '' && !scramble.trim().startsWith('⚠️');

export async function generateLocalBattleScramble(
  event: TimerEventId,
  provider: LocalBattleScrambleProvider,
  signal?: AbortSignal,
): Promise<LocalBattleScramble> {
  const work = new AbortController();
  let timeout: ReturnType<typeof setTimeout> | undefined;
  try {
    const answer = await new Promise<LocalBattleScramble>((resolve, reject) => {
      const cancel = () => reject(new Error('Local battle scramble cancelled'));
      if (signal?.aborted) return cancel();
      signal?.addEventListener('abort', cancel, { signal: work.signal });
      timeout = setTimeout(() => reject(new Error('Local battle scramble timeout')), TIMEOUT_MS);
      Promise.resolve()
        .then(() => provider(event, work.signal))
        .then(resolve, reject);
    });
    if (!isUsable(answer)) throw new Error('Invalid local battle scramble');
    return answer;
  } finally {
    clearTimeout(timeout);
    work.abort();
  }
}
