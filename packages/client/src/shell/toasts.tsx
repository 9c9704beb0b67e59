/*
 * Shows what the timer has to say at its foot, out of root state. Any failed save takes the
 * toast's place, with a button that retries; an undo offer is rendered only when no save has
 * failed, and it stays in state until then. A plain status line stays mounted beside either one,
 * empty or not, so that screen readers already watch it when its text changes.
 */
import type { CSSProperties } from 'react';
import { InfoToast } from '../ui/controls/info-toast.tsx';
import { useApp, useCopy, useRoot } from './core/app-context.ts';
import { failedSaves, languageOf } from './core/root-selectors.ts';

/** Toasts stand above the figures at the foot of the timer, which show what an Undo did. */
export const FOOTER_PX = 44;

const saveHere = { en: 'Save to this session', zh: '保存到当前分组' };

/** What went wrong or can be taken back. Solves that wait to be saved come before everything else. */
export function Toasts() {
  const { root, solving } = useApp();
  const copy = useCopy();
  const text = useRoot((state) => state.toastText);
  const undo = useRoot((state) => state.undoToast);
  const failed = useRoot(failedSaves);
  const language = useRoot(languageOf);
  // One such entry is enough to change both the message and the button's label. The press itself
  // runs the same retry in either case.
  const homeless = useRoot((state) => state.pendingSolves.some((entry) => entry.state === 'homeless'));
  const retrying = useRoot((state) => state.savingRetry);
  // The toasts and the status line share this sum: a bottom inset of 20 gives 64 px.
  const inset = useRoot((state) => state.bottomInset) + FOOTER_PX;
  return (
    <>
      {failed > 0 ? (
        <InfoToast
          message={homeless ? copy.saveSessionMissing : copy.saveFailed(failed)}
          undoLabel={homeless ? saveHere[language] : copy.retry}
          onUndo={() => void solving.retry()}
          onDismiss={() => {}}
          actionBusy={retrying}
          actionDisabled={retrying}
          durationMs={null}
          viewportBottomInset={inset}
        />
      ) : (
        undo && (
          <InfoToast
            key={undo.solveId}
            message={undo.message}
            undoLabel={copy.undo}
            onUndo={undo.undo}
            viewportBottomInset={inset}
            onDismiss={() => root.setState({ undoToast: undefined })}
          />
        )
      )}
      <p
        className="toast"
        style={{ '--timer-info-toast-bottom-inset': `${inset}px` } as CSSProperties}
        role="status"
        aria-live="polite"
      >
        {text}
      </p>
    </>
  );
}
