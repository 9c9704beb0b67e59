/** What the strip says while there is no scramble to show. */
import type { LocalizedText } from '../base/localized-text.ts';
import type { ScrambleSlot } from './scramble-slots.ts';

/**
 * The availabilities of a slot without 'ready', for which there is nothing to say.
 */
export type ScrambleStatusKind = 'loading' | 'error' | 'empty' | 'unsupported';

export interface ScrambleStatus {
  readonly kind: ScrambleStatusKind;
  readonly message: LocalizedText;
  readonly retryable: boolean;
}

/**
 * Both levels are frozen because each status is one object shared by everyone who looks it up.
 */
const status = (kind: ScrambleStatusKind, en: string, zh: string, retryable = false): ScrambleStatus =>
  Object.freeze({ kind, message: Object.freeze({ en, zh }), retryable });

/**
 * The first word of a key is not always its kind: 'rare-trainer' is of kind 'empty', yet
 * retryable, since a longer search may still find something.
 */
export const SCRAMBLE_STATUSES = Object.freeze({
  'loading-generated': status('loading', 'Generating scramble', '生成打乱'),
  'loading-optimal': status('loading', 'Generating optimal scramble', '生成最优打乱'),
  'loading-real': status('loading', 'Loading real scramble', '加载真实打乱'),
  'error-generated': status('error', 'Could not generate a scramble.', '打乱生成失败。', true),
  'error-optimal': status('error', 'Could not generate an optimal scramble.', '最优打乱生成失败。', true),
  'error-real': status('error', 'Could not load real competition scrambles.', '无法加载比赛真题。', true),
  'error-steps': status('error', 'Could not generate a move-count scramble.', '按步数打乱生成失败。', true),
  'empty-trainer': status(
    'empty',
    'No scramble has this difficulty — widen the step range',
    '没有任何打乱是这个难度,把步数范围放宽一点',
  ),
  'rare-trainer': status(
    'empty',
    'This difficulty is too rare to find quickly.',
    '这个难度太稀有,一时找不出来。',
    true,
  ),
  'empty-wca-type': status(
    'empty',
    'No WCA scramble of this type matches the range — try another type or range',
    '该范围没有匹配此类型的 WCA 真题,换个类型或范围试试',
  ),
  'empty-wca-steps': status(
    'empty',
    'No WCA scramble matches this move-count range — try another range',
    '该步数范围没有匹配的 WCA 真题,换个步数试试',
  ),
  'empty-wca-difficulty-unindexed': status('empty', 'Difficulty index not updated yet', '难度库待更新'),
  'empty-wca-difficulty-competition': status(
    'empty',
    'This competition has no scramble at this difficulty — try other step counts or colors',
    '该比赛没有匹配此难度的真题,换个步数或配色试试',
  ),
  'empty-wca-difficulty': status(
    'empty',
    'No WCA scramble matches this difficulty — try other step counts or colors',
    '该难度组合没有匹配的 WCA 真题,换个步数或配色试试',
  ),
  'empty-wca-competition-event': status(
    'empty',
    'This competition has no scrambles for this event',
    '该比赛没有此项目的打乱',
  ),
  'empty-wca-date': status('empty', 'No WCA scrambles in this date range', '该时间段内没有 WCA 真题'),
  unsupported: status('unsupported', 'Scrambles are unavailable for this event.', '此项目暂时无法生成打乱。'),
});

/**
 * Taken from the table, so a status added there is at once a valid key and a mistyped key does not
 * compile.
 */
export type ScrambleStatusKey = keyof typeof SCRAMBLE_STATUSES;

export const getScrambleStatus = (key: ScrambleStatusKey): ScrambleStatus => SCRAMBLE_STATUSES[key];

/**
 * The settings that can leave an official source without a match. `competitionUnindexed` counts
 * only together with a difficulty filter and mode 'comp'.
 */
export interface OfficialFilters {
  hasTypeFilter: boolean;
  hasByStepsFilter: boolean;
  hasDifficultyFilter: boolean;
  mode: 'comp' | 'date';
  competitionUnindexed: boolean;
}

/** Why an official source has nothing: the narrowest filter is to blame. */
export function emptyWcaStatusKey(filters: OfficialFilters): ScrambleStatusKey {
  // The order decides when several filters are set: with a type and a difficulty filter both on,
  // the answer is 'empty-wca-type'.
  if (filters.hasTypeFilter) return 'empty-wca-type';
  if (filters.hasByStepsFilter) return 'empty-wca-steps';
  if (filters.hasDifficultyFilter) {
    if (filters.mode === 'date') return 'empty-wca-difficulty';
    return filters.competitionUnindexed ? 'empty-wca-difficulty-unindexed' : 'empty-wca-difficulty-competition';
  }
  // With no filter left to blame, the competition or the date range itself holds nothing for the
  // event.
  return filters.mode === 'comp' ? 'empty-wca-competition-event' : 'empty-wca-date';
}

export interface PoolSituation extends OfficialFilters {
  /** Optimal scrambles are streamed, or will be once it is known who is signed in. */
  optimal: boolean;
  /** Official scrambles of an event that has them. */
  official: boolean;
}

/** The status of a slot without a scramble; nothing for one that is ready. */
export function scramblePoolNotice(slot: ScrambleSlot | undefined, now: PoolSituation): ScrambleStatus | undefined {
  const failure = slot?.failure;
  // No slot yet reads as loading, so the strip has a message before the first slot exists.
  switch (slot?.availability ?? 'loading') {
    case 'ready':
      return undefined;
    case 'loading':
      // Optimal is asked first, so it wins when both flags are set.
      return getScrambleStatus(now.optimal ? 'loading-optimal' : now.official ? 'loading-real' : 'loading-generated');
    case 'unsupported':
      return getScrambleStatus('unsupported');
    case 'empty':
      // An empty difficulty search has its own messages. Other empty slots are explained by the
      // official filters.
      if (failure?.kind === 'trainer')
        return getScrambleStatus(failure.reason === 'rare' ? 'rare-trainer' : 'empty-trainer');
      // A server that had none may have some by now.
      return { ...getScrambleStatus(emptyWcaStatusKey(now)), retryable: true };
    case 'error': {
      const error = getScrambleStatus(errorStatusKey(failure?.kind, now));
      // A generation failure knows better than the table whether to try again: 'error-generated'
      // is retryable there, but an unsupported event turns that off here.
      return failure?.kind === 'generation' ? { ...error, retryable: failure.retryable } : error;
    }
  }
}

/**
 * Picks the message for a failed slot from the kind of its failure, undefined if none was
 * recorded. The trainer comes first, so a failed difficulty search reads as a generation error
 * even while official scrambles are on.
 */
function errorStatusKey(failure: string | undefined, now: PoolSituation): ScrambleStatusKey {
  if (failure === 'trainer') return 'error-generated';
  if (now.official) return 'error-real';
  return now.hasByStepsFilter ? 'error-steps' : 'error-generated';
}
