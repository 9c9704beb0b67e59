/** Turns the form for a result timed elsewhere into the solve to store, or into what is wrong with it. */
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import { normalizeScrambleText } from '../../puzzles/notation/scramble-text.ts';
import { validateMbldResult } from '../../records/results/mbld-entry.ts';
import { isMbldDnf, mbldPoints } from '../../records/results/mbld-results.ts';
import { formatSolveResult } from '../../records/results/solve-results.ts';
import type { Penalty, SolveRecord } from '../../records/timer-records.ts';
import { type FmcSolution, parseFmcSolution } from './fmc-solution.ts';
import type { ManualEntryError } from './manual-entry-words.ts';
import { namesTotalWithPlusTwo, parseManualTime } from './manual-time.ts';

/**
 * Holds the fields as they were typed, untrimmed and unchecked; reading them is left to the
 * builders, so the dialog can show faulty text unchanged.
 */
export interface ManualEntryForm {
  event: TimerEventId;
  currentScramble: string;
  time: string;
  penalty: Penalty;
  fmcSolution: string;
  fmcMoveCount: string;
  mbldSolved: string;
  mbldAttempted: string;
  /** Empty: the current scramble. */
  scramble: string;
  comment: string;
}

/** The store adds the id and the moment. */
export type ManualSolve = Pick<SolveRecord, 'event' | 'penalty' | 'scramble' | 'timeMs' | 'comment' | 'mbld'>;

export interface MbldSummary {
  solved: number;
  attempted: number;
  ms: number;
  points: number;
  dnf: boolean;
  /**
   * The result as displayed, for example "11/13 58:02".
   */
  result: string;
}

/**
 * Either `error` or `value` is null, never both and never neither. `fmc` can be set beside an
 * error, so the dialog can still name the token it couldn't read.
 */
export interface ManualEntryResult {
  kind: 'time' | 'fmc' | 'mbld';
  error: ManualEntryError | null;
  /** What was typed as a solution; fewest moves alone. */
  fmc: FmcSolution | null;
  mbld: MbldSummary | null;
  value: ManualSolve | null;
}

/**
 * Events other than these two are entered as a plain time.
 */
const manualEntryKind = (event: string): ManualEntryResult['kind'] => {
  if (event === '333fm') return 'fmc';
  return event === '333mbld' ? 'mbld' : 'time';
};

export const emptyManualEntry = (event: TimerEventId, currentScramble: string): ManualEntryForm => ({
  event,
  currentScramble,
  time: '',
  penalty: 'ok',
  fmcSolution: '',
  fmcMoveCount: '',
  mbldSolved: '',
  mbldAttempted: '',
  scramble: '',
  comment: '',
});

/**
 * The dialog's check uses this as well, so a solution is checked against the same scramble that
 * gets stored.
 */
export const scrambleOfEntry = ({ scramble, currentScramble }: ManualEntryForm): string =>
  normalizeScrambleText(scramble) || currentScramble;

/**
 * An empty comment spreads to nothing, so the solve then has no `comment` key at all.
 */
function solveOf(form: ManualEntryForm, timeMs: number, penalty: Penalty, comment = form.comment.trim()): ManualSolve {
  return { ...(comment && { comment }), event: form.event, penalty, scramble: scrambleOfEntry(form), timeMs };
}

const refusal = (kind: ManualEntryResult['kind'], error: ManualEntryError): ManualEntryResult => ({
  kind,
  error,
  fmc: null,
  mbld: null,
  value: null,
});

function buildTimeEntry(form: ManualEntryForm): ManualEntryResult {
  if (!form.time.trim()) return refusal('time', 'time-required');
  const time = parseManualTime(form.time);
  // "+2 1.5" is a total shorter than its own penalty and gets a message that says so.
  if (!time) return refusal('time', namesTotalWithPlusTwo(form.time) ? 'plus-two-under-two' : 'time-invalid');
  // A penalty typed with the time beats the button: "dnf" with +2 pressed is a DNF. Only a time
  // without one takes the button's choice.
  const penalty = time.penalty === 'ok' ? form.penalty : time.penalty;
  return { kind: 'time', error: null, fmc: null, mbld: null, value: solveOf(form, time.ms, penalty) };
}

/** A typed count wins over the solution, even over one that can't be read. */
function countFmcMoves({ fmcMoveCount }: ManualEntryForm, fmc: FmcSolution): number | ManualEntryError {
  if (fmcMoveCount.trim()) {
    const count = Number(fmcMoveCount);
    // The count is stored as thousandths, so the product has to be a safe integer too; 2.5 and -1
    // are refused.
    return Number.isSafeInteger(count * 1000) && Number.isInteger(count) && count >= 0
      ? count
      : 'fmc-move-count-invalid';
  }
  if (fmc.kind === 'parsed') return fmc.count;
  return fmc.kind === 'invalid' ? 'fmc-solution-invalid' : 'fmc-required';
}

function buildFmcEntry(form: ManualEntryForm): ManualEntryResult {
  const fmc = parseFmcSolution(form.fmcSolution);
  const count = countFmcMoves(form, fmc);
  // A string here is an error code. `fmc` is put back over the null from `refusal`, because the
  // dialog needs it for its status line.
  if (typeof count === 'string') return { ...refusal('fmc', count), fmc };
  // The solution is kept as typed, its own notes included, on top of the comment; blank parts
  // leave no stray line break.
  const comment = [form.fmcSolution.trim(), form.comment.trim()].filter(Boolean).join('\n');
  // A fewest-moves result has its move count in the time field, times 1000: 30 moves become
  // 30_000.
  return { kind: 'fmc', error: null, fmc, mbld: null, value: solveOf(form, count * 1000, 'ok', comment) };
}

/**
 * Takes digits only, so "-1", "2.5" and an empty field become null, which the validator then has
 * to judge.
 */
const readCount = (text: string): number | null => (/^\d+$/.test(text.trim()) ? Number(text) : null);

/**
 * Translates the validator's reasons into this form's error codes.
 */
const mbldErrors = {
  attempted: 'mbld-attempted-invalid',
  solved: 'mbld-solved-invalid',
  'solved-exceeds-attempted': 'mbld-solved-exceeds-attempted',
  time: 'mbld-time-invalid',
} as const;

function buildMbldEntry(form: ManualEntryForm): ManualEntryResult {
  const time = parseManualTime(form.time);
  const attempt = validateMbldResult(
    readCount(form.mbldSolved),
    readCount(form.mbldAttempted),
    time?.penalty === 'ok' ? time.ms : null,
  );
  if (!attempt.ok) return refusal('mbld', mbldErrors[attempt.reason]);
  const { solved, attempted, ms } = attempt;
  const mbld = { solved, attempted };
  // A DNF by score keeps its time: 1 of 2 in 5:00 is stored as a DNF with 300_000 ms.
  const dnf = isMbldDnf({ mbld });
  const value = { ...solveOf(form, ms, dnf ? 'DNF' : 'ok'), mbld };
  // The formatter takes a whole record, so the parts that the store adds are filled in for this
  // call alone and stay out of `value`.
  const result = formatSolveResult({ ...value, id: '', ts: 0 });
  return {
    kind: 'mbld',
    error: null,
    fmc: null,
    mbld: { ...mbld, ms, points: mbldPoints({ mbld }) ?? 0, dnf, result },
    value,
  };
}

/**
 * Keyed by kind, so a new kind needs a builder here.
 */
const builders = { time: buildTimeEntry, fmc: buildFmcEntry, mbld: buildMbldEntry };

export const buildManualEntry = (form: ManualEntryForm): ManualEntryResult =>
  builders[manualEntryKind(form.event)](form);
