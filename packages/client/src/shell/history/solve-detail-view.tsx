/*
 * Joins the store to the detail of one solve. Two versions of the solve are in play: the stored
 * one, which gives the place in the list, and the expected one, which is shown and handed to the
 * changes. Penalty and comment leave the detail open, while a deletion or a move closes it once it
 * has succeeded. The solve's id is the key, so another solve starts with fresh component state.
 */
import { localizer } from '../../base/localized-text.ts';
import { overlayIds } from '../../catalogue/overlay-ids.ts';
import { LONGEST_SHOWN_SCRAMBLE, SolveDetail } from '../../history/detail/solve-detail.tsx';
import { moveTargetSessions } from '../../history/history-actions.ts';
import { historyWords, solveDateText } from '../../history/history-words.ts';
import { ScramblePreview } from '../../pictures/scramble-preview.tsx';
import { useApp, useCopy, useRoot } from '../core/app-context.ts';
import { activeSolves, detailSolve, languageOf } from '../core/root-selectors.ts';
import { SolveReport } from '../recon/solve-report.tsx';

/** The detail of the solve that was asked for. It is found by its id, whatever has happened to the list since. */
export function SolveDetailView() {
  const { solveChanges } = useApp();
  const copy = useCopy();
  // Undefined unless this overlay is the open one, so closing the overlay is enough to make the
  // component draw nothing.
  const stored = useRoot((state) => (state.openOverlay === overlayIds.solveDetail ? detailSolve(state) : undefined));
  // Opened again at once, it has what was typed and chosen before the document has.
  const solve = useRoot((state) => stored && (state.expectedSolves.get(stored.id) ?? stored));
  const target = useRoot((state) => state.solveDetailTarget);
  // The index is looked up with `stored`: `lastIndexOf` compares by identity, and an expected
  // version may be a different object, which would give -1.
  const solves = useRoot(activeSolves);
  const database = useRoot((state) => state.timerData?.database);
  const language = useRoot(languageOf);
  if (!stored || !solve || !target || !database) return null;

  // A scramble exactly at the limit still gets its picture; a longer one gets neither picture nor
  // report. The report also needs at least one recorded move.
  const isPlayable = solve.scramble.length <= LONGEST_SHOWN_SCRAMBLE;
  // A deletion or move that resolves to false leaves the detail open, so nothing is lost from view
  // when it fails.
  const closeIfDone = (done: boolean) => done && solveChanges.closeSolveDetail(target);
  return (
    <SolveDetail
      key={solve.id}
      solve={solve}
      index={solves.lastIndexOf(stored)}
      localize={localizer(language)}
      formatDate={(ts) => solveDateText(ts, historyWords[language].locale)}
      preview={
        isPlayable && <ScramblePreview event={solve.event} scramble={solve.scramble} ariaLabel={copy.cubeState} fill />
      }
      report={isPlayable && solve.moves?.length ? <SolveReport solve={solve} hideDate /> : undefined}
      autoFocusComment={target.autoFocusComment}
      moveTargets={moveTargetSessions(database.sessions, database.activeSessionId)}
      onChangePenalty={(penalty) => solveChanges.changeSolve(solve, { penalty })}
      onChangeComment={(comment) => solveChanges.changeSolve(solve, { comment })}
      onDelete={() => solveChanges.removeSolve(solve).then(closeIfDone)}
      onMoveToSession={(sessionId) => solveChanges.moveSolveTo(solve, sessionId).then(closeIfDone)}
      onClose={() => solveChanges.closeSolveDetail()}
    />
  );
}
