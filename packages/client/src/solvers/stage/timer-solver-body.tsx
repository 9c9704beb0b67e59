/** All that the solver shows of a scramble. This is what the rail and the sheet load when they first open. */
import { setXCrossTablesBase, TABLES_PATH } from '@tavrinel/cross-engine/tables/addresses.ts';
import { useRef, useState } from 'react';
import { staticBase } from '../../base/build-addresses.ts';
import type { Dismiss } from '../../ui/dialogs/tool-modal-host.tsx';
import { StepSolvePanel } from '../steps/step-solve-panel.tsx';
import { movesOfNote } from './noted-scramble.ts';
import { useOverlayReports } from './use-overlay-reports.ts';
import { StageSolverView, type StageSolverViewProps } from './view/stage-solver-view.tsx';

// Runs once on import, so the address is set before anything below can render.
setXCrossTablesBase(staticBase + TABLES_PATH);

export type TimerSolverBodyProps = StageSolverViewProps;

export function TimerSolverBody(props: TimerSolverBodyProps) {
  const { scramble, language } = props;
  const moves = movesOfNote(scramble);
  // The same object survives every render, and writing to it causes none; the handler below
  // therefore finds whichever dismissals were registered last.
  const dismissals = useRef<{ view?: Dismiss | undefined; steps?: Dismiss | undefined }>({}).current;
  // Kept apart from the steps' flag, so that one panel closing does not unblock the keys while the
  // other is still open.
  const [viewBlocks, setViewBlocks] = useState(false);
  const [stepsBlock, setStepsBlock] = useState(false);
  // One call closes one thing: the steps are asked only if the view had nothing to dismiss. With
  // neither registered, `Boolean` turns `undefined` into false.
  useOverlayReports(props, viewBlocks || stepsBlock, () => Boolean(dismissals.view?.() || dismissals.steps?.()));
  return (
    <div className="timer-solver-body" data-no-timer="">
      {scramble.trim() && <p className="timer-solver-scramble">{scramble}</p>}
      <StageSolverView
        {...props}
        scramble={moves}
        onBlockingChange={setViewBlocks}
        onDismissChange={(dismiss) => {
          // Replaces the host's own handler from the spread props, which would otherwise see only
          // this panel's dismissal.
          dismissals.view = dismiss;
        }}
      />
      <StepSolvePanel
        scramble={moves}
        isZh={language === 'zh'}
        onBlockingChange={setStepsBlock}
        onDismissChange={(dismiss) => {
          dismissals.steps = dismiss;
        }}
      />
    </div>
  );
}
