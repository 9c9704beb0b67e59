/** What can be done with the solves of the history: the quick menu of a row, and the choice of two to compare. */

import type { LocalizedText } from '../base/localized-text.ts';
import type { Penalty, SolveRecord, TimerSession } from '../records/timer-records.ts';

/**
 * The tuple is the source of the id type. A new id fails to compile until it has a label, but
 * nothing forces an entry in HISTORY_QUICK_ACTIONS, which has to be added by hand.
 */
export const HISTORY_QUICK_ACTION_IDS = Object.freeze([
  'history.quick.penalty-ok',
  'history.quick.penalty-plus-two',
  'history.quick.penalty-dnf',
  'history.quick.penalty-dns',
  'history.quick.comment',
  'history.quick.copy-scramble',
  'history.quick.delete',
] as const);

export type HistoryQuickActionId = (typeof HISTORY_QUICK_ACTION_IDS)[number];

export const HISTORY_QUICK_ACTION_LABELS: Readonly<Record<HistoryQuickActionId, LocalizedText>> = Object.freeze({
  'history.quick.penalty-ok': { en: 'OK', zh: '无罚时' },
  'history.quick.penalty-plus-two': { en: '+2', zh: '+2' },
  'history.quick.penalty-dnf': { en: 'DNF', zh: 'DNF' },
  'history.quick.penalty-dns': { en: 'DNS', zh: 'DNS' },
  'history.quick.comment': { en: 'Comment', zh: '评论' },
  'history.quick.copy-scramble': { en: 'Copy scramble', zh: '复制打乱' },
  'history.quick.delete': { en: 'Delete', zh: '删除' },
});

export interface HistoryQuickAction {
  readonly id: HistoryQuickActionId;
  readonly effect: 'set-penalty' | 'open-solve-comment' | 'copy-scramble' | 'delete-solve';
  readonly visibility: 'quick-menu-open';
  /**
   * Names a key of the lookup in historyQuickActionStates, so a new reason needs an entry there
   * too.
   */
  readonly disabledWhen: 'penalty-handler-missing' | 'comment-handler-missing' | 'delete-handler-missing' | 'never';
  readonly danger: boolean;
  /**
   * Set for the four penalty actions alone; its absence is what keeps the other actions from ever
   * being active.
   */
  readonly penalty?: Penalty;
}

const penaltyAction = (id: HistoryQuickActionId, penalty: Penalty): HistoryQuickAction => ({
  id,
  effect: 'set-penalty',
  visibility: 'quick-menu-open',
  disabledWhen: 'penalty-handler-missing',
  danger: false,
  penalty,
});

/**
 * The states come back in this order. The freeze covers the array and not the objects in it, which
 * are guarded by their readonly types.
 */
export const HISTORY_QUICK_ACTIONS: readonly HistoryQuickAction[] = Object.freeze([
  penaltyAction('history.quick.penalty-ok', 'ok'),
  penaltyAction('history.quick.penalty-plus-two', '+2'),
  penaltyAction('history.quick.penalty-dnf', 'DNF'),
  penaltyAction('history.quick.penalty-dns', 'DNS'),
  {
    id: 'history.quick.comment',
    effect: 'open-solve-comment',
    visibility: 'quick-menu-open',
    disabledWhen: 'comment-handler-missing',
    danger: false,
  },
  {
    id: 'history.quick.copy-scramble',
    effect: 'copy-scramble',
    visibility: 'quick-menu-open',
    disabledWhen: 'never',
    danger: false,
  },
  {
    id: 'history.quick.delete',
    effect: 'delete-solve',
    visibility: 'quick-menu-open',
    disabledWhen: 'delete-handler-missing',
    danger: true,
  },
]);

export interface HistoryQuickActionContext {
  menuOpen: boolean;
  /** That of the solve whose menu is open. */
  currentPenalty: Penalty;
  canChangePenalty: boolean;
  canComment: boolean;
  canDelete: boolean;
}

export type HistoryQuickActionState = HistoryQuickAction & { active: boolean; disabled: boolean; visible: boolean };

/**
 * Joins the fixed actions with the situation of one menu. With a current penalty of '+2' and no
 * delete handler, the plus-two action is active, delete is disabled, and the rest are neither.
 */
export function historyQuickActionStates(context: HistoryQuickActionContext): HistoryQuickActionState[] {
  const disabled = {
    'penalty-handler-missing': !context.canChangePenalty,
    'comment-handler-missing': !context.canComment,
    'delete-handler-missing': !context.canDelete,
    never: false,
  };
  // A closed menu still yields every action, marked as not visible, so callers must look at the
  // flag and not at the length. The spread makes new objects and leaves the shared ones untouched.
  return HISTORY_QUICK_ACTIONS.map((action) => ({
    ...action,
    active: action.penalty === context.currentPenalty,
    disabled: disabled[action.disabledWhen],
    visible: context.menuOpen,
  }));
}

/**
 * Both parts are at least 0 and add up to totalMs.
 */
export interface MemoSplit {
  executionMs: number;
  memoMs: number;
  totalMs: number;
}

/** The measured time of a blindfolded solve, without its penalty, in its two parts. */
export function bldMemoSplit({ bld, timeMs }: Pick<SolveRecord, 'bld' | 'timeMs'>): MemoSplit | undefined {
  if (!bld) return undefined;
  // The total is settled first because it caps the memo. The finite checks are needed since
  // Math.max and Math.min would pass NaN on.
  const totalMs = Number.isFinite(timeMs) ? Math.max(0, timeMs) : 0;
  // For a solve of 60,000 ms, a memo of 75,000 is cut to 60,000 and leaves an execution of 0,
  // while a memo of -5 becomes 0 and leaves 60,000.
  const memoMs = Number.isFinite(bld.memoMs) ? Math.min(Math.max(0, bld.memoMs), totalMs) : 0;
  return { executionMs: totalMs - memoMs, memoMs, totalMs };
}

export const solveScrambleText = ({ scramble }: Partial<Pick<SolveRecord, 'scramble'>>): string => scramble ?? '';

/** The sessions that a solve of the current one can move to. */
export const moveTargetSessions = (
  sessions: readonly TimerSession[],
  currentId: string,
): Pick<TimerSession, 'id' | 'name'>[] =>
  sessions.filter(({ id }) => id !== currentId).map(({ id, name }) => ({ id, name }));

/** Two solves at most are chosen: a third takes the place of the older choice. */
export function toggleCompareSelection(ids: readonly string[], id: string): string[] {
  // Repeated ids are dropped first, so that slice(-1) below keeps a truly different choice.
  const chosen = [...new Set(ids)];
  return chosen.includes(id) ? chosen.filter((other) => other !== id) : [...chosen.slice(-1), id];
}

/**
 * The pair follows the order of the ids, not that of the solves. An id whose solve is no longer in
 * the list gives undefined, so half a pair is never returned.
 */
export function selectedComparePair(
  solves: readonly SolveRecord[],
  ids: readonly string[],
): [SolveRecord, SolveRecord] | undefined {
  if (ids.length !== 2 || ids[0] === ids[1]) return undefined;
  const [a, b] = ids.map((id) => solves.find((solve) => solve.id === id));
  return a && b && [a, b];
}

/**
 * Drops the ids whose solves are gone, while the order and repeats of the others stay as they
 * were.
 */
export function keepExistingIds(solves: readonly SolveRecord[], ids: readonly string[]): string[] {
  // Starts with every id as missing and strikes out those met in the list. That takes one pass
  // over the solves, and the set grows with the ids rather than with the history.
  const missing = new Set(ids);
  for (const { id } of solves) missing.delete(id);
  return ids.filter((id) => !missing.has(id));
}
