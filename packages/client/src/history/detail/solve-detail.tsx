/*
 * Shows one solve and offers its penalty, comment, session and deletion for change. Without a
 * report it is a small dialog that lists date, raw time, scramble, preview and metrics itself;
 * with one it is a page whose body is the report and whose header carries date, penalty and close
 * button. It stores nothing: changes go out through optional handlers, and solveDetailActions
 * turns a missing handler into a disabled control. The ways of closing share one function, which
 * on a page goes through usePageTransition.
 */
import { ChevronDown, X } from 'lucide-react';
import { type ComponentProps, type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import type { Localize } from '../../base/localized-text.ts';
import { computeMoveLogMetrics } from '../../recon/move-log-metrics.ts';
import { formatEventResult, formatSolveResult } from '../../records/results/solve-results.ts';
import type { Penalty, SolveRecord, TimerSession } from '../../records/timer-records.ts';
import { Button, IconButton } from '../../ui/controls/buttons.tsx';
import { PENALTIES } from '../history-filter.ts';
import { HistoryDialog } from './history-dialog.tsx';
import { SolveCommentField } from './solve-comment-field.tsx';
import { type SolveDetailAction, solveDetailActions } from './solve-detail-actions.ts';
import { SOLVE_DETAIL_TEXTS as texts } from './solve-detail-words.ts';
import { ReconstructionMetrics, SplitSections } from './split-tables.tsx';
import { usePageTransition } from './use-page-transition.ts';
import '../../ui/controls/field.css';
import './solve-detail.css';

/**
 * In characters. An imported text may have any length, and laying out or playing a million of them holds the page for
 * many seconds: a longer scramble is shown to here, and is neither drawn nor analysed.
 */
export const LONGEST_SHOWN_SCRAMBLE = 20_000;

/**
 * A text of exactly 20,000 characters stays whole, and one of 20,001 loses its last character to
 * the ellipsis. Only the shown text is cut, not the solve.
 */
const shownScramble = (scramble: string): string =>
  scramble.length > LONGEST_SHOWN_SCRAMBLE ? `${scramble.slice(0, LONGEST_SHOWN_SCRAMBLE)}…` : scramble;

export interface SolveDetailProps {
  solve: SolveRecord;
  /** Its place in its list, oldest first. */
  index: number;
  localize: Localize;
  /** The dialog has finished closing. */
  onClose: () => void;
  /**
   * Without this handler the penalty stays in sight but is disabled. Comment and deletion behave
   * the same way.
   */
  onChangePenalty?: (penalty: Penalty) => void;
  onChangeComment?: (text: string) => void;
  onDelete?: () => void;
  /**
   * The choice of a session appears only when moveTargets has entries. Without this handler it is
   * disabled.
   */
  onMoveToSession?: (sessionId: string) => void;
  moveTargets?: readonly Pick<TimerSession, 'id' | 'name'>[];
  /** The picture of the scramble. */
  preview?: ReactNode;
  /** With a report the dialog is a page of its own, and the report tells time and scramble. */
  report?: ReactNode;
  /**
   * Shown in the header of the page only; the small dialog ignores it.
   */
  fullHeaderActions?: ReactNode;
  formatDate?: (ts: number) => string;
  /**
   * Otherwise the penalty select gets the focus.
   */
  autoFocusComment?: boolean;
  /** Turning true asks the dialog to close. */
  closeRequested?: boolean;
  /** The page has faded in. */
  onEntered?: () => void;
}

/**
 * Follows the language and time zone of the device, not the language of the app.
 */
const deviceDate = (ts: number): string => new Date(ts).toLocaleString();

/** One solve, and all that can be changed about it. Its owner makes a new one for each solve. */
export function SolveDetail(props: SolveDetailProps) {
  const { solve, index, localize, report, moveTargets = [], formatDate = deviceDate } = props;
  const { autoFocusComment = false, closeRequested = false } = props;
  const isPage = Boolean(report);
  const penaltySelect = useRef<HTMLSelectElement>(null);
  const commentField = useRef<HTMLTextAreaElement>(null);
  // Hooks must run on every render, so this one is called in both layouts, but only a page passes
  // onEntered.
  const transition = usePageTransition(props.onClose, isPage ? props.onEntered : undefined);
  // The small dialog has no transition to go through and closes at once. The arrow function keeps
  // the click event from reaching onClose.
  const close = isPage ? transition.close : () => props.onClose();

  // Sees the latest close without being a dependency, so a new onClose from the owner does not run
  // the effect below again.
  const closeAsRequested = useEffectEvent(close);
  useEffect(() => {
    if (closeRequested) closeAsRequested();
  }, [closeRequested]);
  useLayoutEffect(() => {
    // Focusing would scroll by itself, so that is turned off and the next line moves the view only
    // as far as the comment needs.
    (autoFocusComment ? commentField : penaltySelect).current?.focus({ preventScroll: true });
    if (autoFocusComment) commentField.current?.scrollIntoView({ block: 'nearest' });
  }, [autoFocusComment]);

  // Closing is possible in any case because onClose is a required prop.
  const actions = solveDetailActions({
    canChangePenalty: Boolean(props.onChangePenalty),
    canComment: Boolean(props.onChangeComment),
    canDelete: Boolean(props.onDelete),
    canMove: Boolean(props.onMoveToSession),
    canClose: true,
    moveTargetCount: moveTargets.length,
  });
  // The assertion holds because the id type comes from the same table, and solveDetailActions
  // returns hidden rows too.
  const action = (id: SolveDetailAction['id']) => actions.find((row) => row.id === id)!;
  // Spread last on each control, so that the disabled state from the table wins over an earlier
  // prop.
  const control = (id: SolveDetailAction['id']) => ({ 'data-history-action-id': id, disabled: action(id).disabled });

  const date = <time dateTime={new Date(solve.ts).toISOString()}>{formatDate(solve.ts)}</time>;
  // Built once and placed in either the page header or the body of the small dialog. The value
  // "ok" is worded as no penalty, while the others show as they are stored.
  const penalty = (
    <Choice
      ref={penaltySelect}
      label={localize(texts.penalty)}
      title={localize(texts.penaltyHelp)}
      value={solve.penalty}
      onChange={(event) => props.onChangePenalty?.(event.target.value as Penalty)}
      {...control('solve.detail.penalty')}
    >
      {PENALTIES.map((value) => (
        <option key={value} value={value}>
          {value === 'ok' ? localize(texts.noPenalty) : value}
        </option>
      ))}
    </Choice>
  );
  // Holds the page's only close button, as the one at the foot is left out there.
  const pageHeader = (
    <>
      {date}
      {penalty}
      {props.fullHeaderActions}
      <IconButton label={localize(texts.close)} icon={X} onClick={close} {...control('solve.detail.close')} />
    </>
  );
  // HistoryDialog uses this instead of its own backdrop props, and the class name replaces the one
  // it sets. The shared overlay class must therefore be repeated here. The end of the animation is
  // reported to the transition.
  const pageOverlay = {
    className: `timer-room-overlay solve-page-overlay ${transition.closing ? 'is-closing' : ''}`,
    onAnimationEnd: transition.onAnimationEnd,
  };
  // Used in the title of the small dialog; a page shows the number alone, so that index 0 reads
  // "#1".
  const result = `${formatSolveResult(solve)}${solve.penalty === '+2' ? ' (+2)' : ''}`;

  return (
    <HistoryDialog
      className={isPage ? 'solve-page' : 'solve-detail'}
      title={isPage ? `#${index + 1}` : `#${index + 1} · ${result}`}
      onClose={close}
      {...(isPage && { headerControls: pageHeader, overlay: pageOverlay })}
      actions={
        <>
          <Button tone="danger" onClick={props.onDelete} {...control('solve.detail.delete')}>
            {localize(texts.delete)}
          </Button>
          {!isPage && (
            <Button onClick={close} {...control('solve.detail.close')}>
              {localize(texts.close)}
            </Button>
          )}
        </>
      }
    >
      {isPage ? (
        report
      ) : (
        <>
          <p className="solve-detail-facts">
            <small>{`${localize(texts.rawTime)}: ${formatEventResult(solve.event, solve.timeMs)}`}</small>
            <small>
              {localize(texts.date)}: {date}
            </small>
          </p>
          {penalty}
          <div>
            <small>{localize(texts.scramble)}:</small>
            <p className="solve-detail-scramble">{shownScramble(solve.scramble)}</p>
          </div>
          {props.preview && <div className="solve-detail-preview">{props.preview}</div>}
          {solve.moves && solve.moves.length > 0 && (
            <ReconstructionMetrics
              metrics={computeMoveLogMetrics(solve.moves, solve.timeMs, solve.bld?.memoMs)}
              localize={localize}
            />
          )}
        </>
      )}
      <SplitSections solve={solve} localize={localize} />
      <div className="solve-detail-comment">
        <small aria-hidden="true">{localize(texts.comment)}</small>
        <div className="field">
          <SolveCommentField
            ref={commentField}
            aria-label={localize(texts.comment)}
            placeholder={localize(texts.commentPlaceholder)}
            value={solve.comment ?? ''}
            onBlurSave={(text) => props.onChangeComment?.(text)}
            {...control('solve.detail.comment')}
          />
        </div>
      </div>
      {action('solve.detail.move-session').visible && (
        <Choice
          label={localize(texts.moveToSession)}
          value=""
          onChange={({ target }) => target.value && props.onMoveToSession?.(target.value)}
          {...control('solve.detail.move-session')}
        >
          <option value="">{localize(texts.chooseSession)}</option>
          {moveTargets.map(({ id, name }) => (
            <option key={id} value={id}>
              {name}
            </option>
          ))}
        </Choice>
      )}
    </HistoryDialog>
  );
}

/**
 * A ref arrives among the remaining props and so reaches the select itself, which the first focus
 * relies on. The aria-label names the select by the label alone, whatever else the surrounding
 * element contains.
 */
const Choice = ({ label, ...select }: ComponentProps<'select'> & { label: string }) => (
  <label className="solve-detail-choice">
    {label}
    <span className="select">
      <select aria-label={label} {...select} />
      <ChevronDown className="icon chevron" aria-hidden="true" />
    </span>
  </label>
);
