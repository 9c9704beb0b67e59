/** How many moves a stage needs on every colour, its solutions, and a cube that plays them. */
import { ChevronLeft, ChevronRight, SlidersHorizontal } from 'lucide-react';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useStore } from 'zustand';
import type { Language } from '../../../base/localized-text.ts';
import { rewriteRotationFree } from '../../../puzzles/notation/rotation-free.ts';
import { Button, IconButton } from '../../../ui/controls/buttons.tsx';
import { inPageLayer } from '../../../ui/dialogs/page-layer.ts';
import { frameTexts } from '../frame/frame-texts.ts';
import { rotationBackAfter } from '../solution-rotations.ts';
import { StageSolver } from '../stage-solver.ts';
import { conditionalNotes, stageTexts } from '../stage-texts.ts';
import { type OverlayReports, useOverlayReports } from '../use-overlay-reports.ts';
import { StageControls } from './stage-controls.tsx';
import { StageSettings } from './stage-settings.tsx';
import { StageSolutions } from './stage-solutions.tsx';
import { LoadingPanel, SolverInfoDialog } from './table-panels.tsx';
import { SearchProgress, ViewButtons } from './view-buttons.tsx';
import './stage-solver-view.css';

export interface StageSolverViewProps extends OverlayReports {
  scramble: string;
  language: Language;
  /** A smaller cube. */
  compact?: boolean;
  /** Where in the host's bar the view's buttons go. */
  settingsSlot?: HTMLElement | null;
  /**
   * Without a handler the matching arrow button is not drawn.
   */
  onPrevScramble?: (() => void) | undefined;
  onNextScramble?: (() => void) | undefined;
  /** Given the solution that was chosen from the list. */
  copyText: (text: string) => void;
}

/**
 * Owns the solver and the open state of both overlays; the panels below get solver, state and
 * language in one bundle and report back by calling the solver.
 */
export function StageSolverView(props: StageSolverViewProps) {
  const { scramble, language, settingsSlot, onPrevScramble, onNextScramble } = props;
  // The initialiser function makes one solver for the life of the view. Passing `new
  // StageSolver(scramble)` directly would build another at every render. Later scrambles reach the
  // same solver through `setScramble`.
  const [solver] = useState(() => new StageSolver(scramble));
  // Whatever `start` returns becomes the cleanup of the effect, so it has to be a function or
  // nothing.
  useEffect(() => solver.start(), [solver]);
  // A layout effect runs before the browser paints and, on mounting, before the effect above, so
  // the solver has its scramble set before it is started.
  useLayoutEffect(() => solver.setScramble(scramble), [solver, scramble]);
  const state = useStore(solver.state);
  const { status, isPreparingXCross } = state;
  const panel = { solver, state, language };
  const texts = stageTexts[language];
  // Undefined for methods without a note. It appears only together with the solutions, not while
  // loading or after an error.
  const note = conditionalNotes[state.method]?.[language];

  const toggle = useRef<HTMLButtonElement>(null);
  const [showsSettings, setSettings] = useState(false);
  const [showsInfo, setInfo] = useState(false);
  // Closes one overlay per call, the info dialog first: with both open, the first call leaves the
  // settings standing and the second closes them. The returned value comes from the state at the
  // time of rendering, so it says whether there was something to close.
  useOverlayReports(props, showsSettings || showsInfo, () => {
    (showsInfo ? setInfo : setSettings)(false);
    return showsSettings || showsInfo;
  });

  // Made once and placed either in the host's bar or in a row of its own, so both places behave
  // alike.
  const buttons = (
    <>
      <IconButton
        ref={toggle}
        label={texts.settings}
        icon={SlidersHorizontal}
        aria-expanded={showsSettings}
        onClick={() => setSettings(!showsSettings)}
      />
      {onPrevScramble && (
        <IconButton label={texts.previous} icon={ChevronLeft} onClick={onPrevScramble} data-no-swipe="" />
      )}
      {onNextScramble && (
        <IconButton label={texts.next} icon={ChevronRight} onClick={onNextScramble} data-no-swipe="" />
      )}
    </>
  );

  // The order of the cases matters: an error comes before an unreadable scramble, and that before
  // loading, so a scramble that cannot be read does not leave the loading panel up. The key of the
  // loading panel changes with the bindings and the status, which mounts it anew and starts its
  // count of seconds from 0.
  return (
    <div className="stage-solver" data-compact={props.compact || undefined}>
      {settingsSlot ? inPageLayer(buttons, settingsSlot) : <div>{buttons}</div>}
      <StageControls {...panel} />
      <div className="stage-overview">
        {status === 'ready' && <ViewButtons {...panel} />}
        {(state.isSolvingAll || state.isListing) && <SearchProgress {...panel} />}
        {showsSettings && (
          <StageSettings {...panel} toggle={toggle} onClose={() => setSettings(false)} onInfo={() => setInfo(true)} />
        )}
      </div>
      {status === 'error' ? (
        <p className="stage-note" role="alert">
          {state.error ? `${texts.initFailed}: ${state.error}` : frameTexts.failed[language]}
          <Button tone="quiet" onClick={() => solver.retry()}>
            {texts.retry}
          </Button>
        </p>
      ) : rewriteRotationFree(scramble) === undefined ? (
        <p className="stage-note" role="status">
          {texts.unreadable}
        </p>
      ) : status === 'loading' || isPreparingXCross ? (
        <LoadingPanel key={`${state.bindings} ${status}`} {...panel} />
      ) : (
        <>
          {note && <p className="stage-note">{note}</p>}
          <StageSolutions {...panel} rotationBack={rotationBackAfter(scramble)} copyText={props.copyText} />
        </>
      )}
      {showsInfo && <SolverInfoDialog {...panel} onClose={() => setInfo(false)} />}
    </div>
  );
}
