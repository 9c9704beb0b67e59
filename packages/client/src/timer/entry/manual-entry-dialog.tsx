/*
 * Holds the typed text in one state object and derives the rest from it at each render:
 * `buildManualEntry` yields the kind of form, the error to show and the solve to save. The kind
 * picks the fields, and a submit hands `value` to `onSubmit` only when there is one and no save is
 * running. The check of a fewest-moves solution runs beside this, asynchronously, and only
 * informs: an unsolved or unchecked solution can still be saved.
 */
import { type ReactNode, useEffect, useId, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import type { Penalty } from '../../records/timer-records.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { TimerRoomDialog } from '../../ui/dialogs/timer-room-dialog.tsx';
import { checkFmcSolution, type FmcCheckStatus, type FmcSolution } from './fmc-solution.ts';
import {
  buildManualEntry,
  emptyManualEntry,
  type ManualEntryForm,
  type ManualEntryResult,
  type ManualSolve,
  scrambleOfEntry,
} from './manual-entry.ts';
import type { ManualEntryLabels } from './manual-entry-words.ts';
import './manual-entry-dialog.css';

export interface ManualEntryDialogProps {
  event: TimerEventId;
  currentScramble: string;
  labels: ManualEntryLabels;
  onClose: () => void;
  /** While the promise it may return is pending, nothing can be saved a second time. */
  onSubmit: (solve: ManualSolve) => unknown;
}

/**
 * Names the fields edited as plain text, so that one handler can serve them all; the penalty has
 * its own buttons.
 */
type TextField = Exclude<keyof ManualEntryForm, 'event' | 'currentScramble' | 'penalty'>;

const penaltyChoices: readonly [Penalty, string][] = [
  ['ok', 'OK'],
  ['+2', '+2'],
  ['DNF', 'DNF'],
  ['DNS', 'DNS'],
];

/** The fields whose error is told only once one of them holds something. */
const ownFields = {
  time: ['time'],
  fmc: ['fmcSolution', 'fmcMoveCount'],
  mbld: ['mbldSolved', 'mbldAttempted', 'time'],
} as const satisfies Record<ManualEntryResult['kind'], readonly TextField[]>;

/**
 * Tells which inputs are marked as faulty for an error. 'fmc-solution-invalid' isn't listed,
 * because `attributesOf` marks the solution field itself whenever a token can't be read.
 */
const faultyFields: Partial<Record<NonNullable<ManualEntryResult['error']>, readonly TextField[]>> = {
  'time-required': ['time'],
  'time-invalid': ['time'],
  'plus-two-under-two': ['time'],
  'fmc-required': ['fmcSolution', 'fmcMoveCount'],
  'fmc-move-count-invalid': ['fmcMoveCount'],
  'mbld-attempted-invalid': ['mbldAttempted'],
  'mbld-solved-invalid': ['mbldSolved'],
  'mbld-solved-exceeds-attempted': ['mbldSolved', 'mbldAttempted'],
  'mbld-time-invalid': ['time'],
};

/** The verdict on the solution now typed; none while it is being reached. */
function useFmcCheck(fmc: FmcSolution | null, scramble: string): FmcCheckStatus | null {
  const moves = fmc?.kind === 'parsed' ? fmc.normalized : null;
  // Joins scramble and moves into one string, so that an answer can be matched by value to what
  // was asked.
  const question = JSON.stringify([scramble, moves]);
  const [answer, setAnswer] = useState<{ question: string; status: FmcCheckStatus }>();
  useEffect(() => {
    if (moves === null) return;
    // Each effect run has its own flag. Once the scramble or the moves change, or the line
    // unmounts, the cleanup lowers it and a late answer is dropped instead of overwriting a newer
    // one.
    let isLatest = true;
    const take = (status: FmcCheckStatus) => isLatest && setAnswer({ question, status });
    // A rejected check, such as a failed load of the checking module, counts as 'unchecked' and so
    // doesn't leave the line at "Checking".
    checkFmcSolution(scramble, { normalized: moves }).then(take, () => take('unchecked'));
    return () => {
      isLatest = false;
    };
  }, [moves, scramble, question]);
  // The previous answer is still in state when the text changes. Comparing the questions hides it
  // in that same render: after a verdict on "R", typing "R U" gives null until its own verdict
  // arrives.
  return answer?.question === question ? answer.status : null;
}

function FmcStatus({ fmc, scramble, labels }: { fmc: FmcSolution; scramble: string; labels: ManualEntryLabels }) {
  // Hooks must run in the same order at every render, so this call stays above the early returns.
  const status = useFmcCheck(fmc, scramble);
  if (fmc.kind === 'empty') return null;
  if (fmc.kind === 'invalid') return <StatusLine tone="error">{labels.invalidToken(fmc.token)}</StatusLine>;
  const tone = status === 'solved' ? 'success' : status === 'unsolved' ? 'warning' : 'neutral';
  // The status doubles as the key of its label, with null read as 'checking': 'solved' with a
  // count of 4 gives "Solved — 4 moves".
  return <StatusLine tone={tone}>{labels[status ?? 'checking'](fmc.count)}</StatusLine>;
}

function StatusLine({ tone, id, children }: { tone: string; id?: string; children: ReactNode }) {
  return (
    <p id={id} className="manual-entry-status" data-tone={tone} role={tone === 'error' ? 'alert' : 'status'}>
      {children}
    </p>
  );
}

/** Typing a result that was timed elsewhere. */
export function ManualEntryDialog({ event, currentScramble, labels, onClose, onSubmit }: ManualEntryDialogProps) {
  // The initial form is built on mounting only; later changes of the props come in through `form`
  // below.
  const [typed, setTyped] = useState(() => emptyManualEntry(event, currentScramble));
  const [isSaving, setSaving] = useState(false);
  // The props go last and so override the copies in state: a new scramble takes effect while the
  // dialog is open, and the typed text stays.
  const form = { ...typed, event, currentScramble };
  const { kind, error, fmc, mbld, value } = buildManualEntry(form);
  const errorId = useId();
  const fields = useRef<HTMLFormElement>(null);
  useEffect(() => {
    // Focuses the first field in document order, one frame after mounting; the cleanup cancels
    // this if the dialog closes sooner.
    const frame = requestAnimationFrame(() => fields.current?.querySelector<HTMLElement>('input, textarea')?.focus());
    return () => cancelAnimationFrame(frame);
  }, []);

  // An untouched form shows no complaint, though saving is disabled. The comparison is with the
  // untrimmed text, so a single space in the time field already brings up "Enter time". A scramble
  // or comment alone doesn't count.
  const isStarted = ownFields[kind].some((name) => form[name] !== '');
  // `FmcStatus` already names the unreadable token, so the general message would say the same
  // thing twice.
  const shownError = isStarted && !(error === 'fmc-solution-invalid' && fmc?.kind === 'invalid') ? error : null;
  const errorLine = shownError && (
    <StatusLine tone="error" id={errorId}>
      {labels.error(shownError)}
    </StatusLine>
  );

  async function save(solve: ManualSolve) {
    // At once, so that the button is disabled before a second press can be heard.
    flushSync(() => setSaving(true));
    try {
      // Works with a plain return value as well as with a promise.
      await onSubmit(solve);
    } finally {
      // Runs after a failure too, so the user can try again with the text still in place.
      setSaving(false);
    }
  }

  function attributesOf(name: TextField) {
    // One error can mark two fields: 14 solved out of 13 marks both counts, and both then point to
    // the same error line.
    const isFaulty = Boolean(shownError && faultyFields[shownError]?.includes(name));
    const isUnreadable = name === 'fmcSolution' && fmc?.kind === 'invalid';
    return {
      value: form[name],
      // Changes only its own field in the latest state, so updates that come close together don't
      // undo one another.
      onChange: ({ target }: { target: { value: string } }) => setTyped((now) => ({ ...now, [name]: target.value })),
      'aria-invalid': isFaulty || isUnreadable,
      'aria-describedby': isFaulty ? errorId : undefined,
    };
  }
  const input = (name: TextField, label: string, placeholder: string, inputMode?: 'numeric') => (
    <label className="manual-entry-field">
      <span>{label}</span>
      <input type="text" autoComplete="off" placeholder={placeholder} inputMode={inputMode} {...attributesOf(name)} />
    </label>
  );
  const area = (name: TextField, label: string, placeholder: string, rows: number, spellCheck = true) => (
    <label className="manual-entry-field">
      <span>{label}</span>
      <textarea rows={rows} placeholder={placeholder} spellCheck={spellCheck} {...attributesOf(name)} />
    </label>
  );

  return (
    <TimerRoomDialog title={labels.title} language={labels.language} className="manual-entry" onClose={onClose}>
      <form
        ref={fields}
        noValidate
        onSubmit={(submission) => {
          // Otherwise the browser would submit the form itself and leave the page.
          submission.preventDefault();
          // Repeats the conditions that disable the button, for a submit event that comes without
          // a press on it.
          if (value && !isSaving) save(value);
        }}
      >
        {kind === 'time' && (
          <>
            {input('time', labels.time, labels.timePlaceholder)}
            {errorLine}
            <fieldset className="toggle-set" aria-label={labels.penalty}>
              {penaltyChoices.map(([penalty, text]) => (
                <button
                  key={penalty}
                  type="button"
                  aria-pressed={form.penalty === penalty}
                  onClick={() => setTyped((now) => ({ ...now, penalty }))}
                >
                  {text}
                </button>
              ))}
            </fieldset>
          </>
        )}
        {kind === 'fmc' && (
          <>
            {area('fmcSolution', labels.solution, labels.solutionPlaceholder, 3, false)}
            {fmc && <FmcStatus fmc={fmc} scramble={scrambleOfEntry(form)} labels={labels} />}
            {input(
              'fmcMoveCount',
              labels.moveCount,
              fmc?.kind === 'parsed' ? String(fmc.count) : labels.moveCountPlaceholder,
              'numeric',
            )}
            {errorLine}
          </>
        )}
        {kind === 'mbld' && (
          <>
            <div className="manual-entry-pair">
              {input('mbldSolved', labels.solvedCount, labels.solvedPlaceholder, 'numeric')}
              {input('mbldAttempted', labels.attemptedCount, labels.attemptedPlaceholder, 'numeric')}
            </div>
            {input('time', labels.mbldTime, labels.mbldTimePlaceholder)}
            {mbld ? (
              <StatusLine tone={mbld.dnf ? 'warning' : 'success'}>
                {[mbld.result, labels.points(mbld.points), ...(mbld.dnf ? [labels.mbldDnf] : [])].join(' · ')}
              </StatusLine>
            ) : (
              errorLine
            )}
          </>
        )}
        {area('scramble', labels.scramble, currentScramble, 2, false)}
        {area('comment', kind === 'fmc' ? labels.fmcComment : labels.comment, labels.commentPlaceholder, 2)}
        <div className="manual-entry-actions">
          <Button type="submit" tone="primary" disabled={!value || isSaving}>
            {labels.save}
          </Button>
          <Button onClick={onClose}>{labels.cancel}</Button>
        </div>
      </form>
    </TimerRoomDialog>
  );
}
