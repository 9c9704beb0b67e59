/** The stage solver by the timer, for the 3x3x3. */
import { useEffect } from 'react';
import { currentScrambleSlot } from '../../scramble/scramble-slots.ts';
import { StageSolverDialog } from '../../solvers/stage/frame/stage-solver-dialog.tsx';
import { useApp, useRoot, useTimerPhase } from '../core/app-context.ts';
import { closeLayer, layers, setOverlayOpen } from '../core/layers.ts';
import { languageOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { autoOpenListener } from './auto-open.ts';

/**
 * One id for the layer table, the open overlay and the dismissal handle; they must agree for the
 * sheet to open and close.
 */
const SHEET = 'timer.stage-solver';

/**
 * Connects the stage solver dialog to the root state and the commands. The auto-open listener
 * registered below raises a counter in the root, which arrives here as autoOpenOnSolve. Being a
 * count, it changes with each such solve, where a flag already set would not.
 */
function StageSolverPanel() {
  const { root, host, handles, commands } = useApp();
  const isCubeConnected = useRoot((state) => state.smartCubeConnected);
  const isReady = useTimerPhase() === 'ready';
  // A sheet that is no longer drawn must not go on covering the timer.
  useEffect(() => () => closeLayer(root, SHEET), [root]);

  // Closing goes through in any state. Opening is dropped while an overlay is open or a mutation
  // is busy. The state is read at the moment of the call, not from the last render.
  function setStageSolverOpen(open: boolean): void {
    const { openOverlay, mutationBusy } = root.getState();
    if (!open || (!openOverlay && !mutationBusy)) setOverlayOpen(root, open, SHEET);
  }

  return (
    <StageSolverDialog
      scramble={useRoot((state) => currentScrambleSlot(state.scrambleHistory)?.scramble ?? '')}
      language={useRoot(languageOf)}
      sheetOpen={useRoot(layers[SHEET].isOpen)}
      onSheetOpenChange={setStageSolverOpen}
      onDismissChange={(dismiss) => {
        // The sheet and the panel share one dismiss function, stored under both names so that
        // either lookup finds the latest one.
        handles.dismissals[SHEET] = handles.dismissals['stage-solver-panel'] = dismiss;
      }}
      onBlockingChange={(stageSolverBlocking) => root.setState({ stageSolverBlocking })}
      autoOpenOnSolve={useRoot((state) => state.stageSolverAutoOpen)}
      autoCollapseOnReady={isReady && isCubeConnected}
      onPrevScramble={() => commands.previousScramble()}
      onNextScramble={() => commands.nextScramble()}
      // The copy is a courtesy: the solution is chosen and plays without it.
      copyText={(text) => void host.writeClipboardText(text).catch(() => {})}
    />
  );
}

/**
 * The panel alone would not open after a solve: start has to add the listener that raises the
 * counter.
 */
export const subject: Subject = {
  places: { solver: StageSolverPanel },
  start: ({ root, solving }) => solving.listeners.add(autoOpenListener(root)),
};
