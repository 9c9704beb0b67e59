/** Results of online rooms that still wait are tried again, and told of, on every screen. */

import { isAttemptInactive } from '../../base/timer-phase.ts';
import { pageWakefulness, repeatWhileVisible } from '../../battle/online/page-wakefulness.ts';
import { OUTBOX_RETRY_MS } from '../../battle/online/results/outbox-database.ts';
import { OutboxToast } from '../../battle/online/results/outbox-toast.tsx';
import type { AppServices } from '../app-services.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { failedSaves, languageOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { FOOTER_PX } from '../toasts.tsx';
import { battleJournalOf } from './battle-journal.ts';

/**
 * Shows the waiting results and keeps sending them, both through the one shared journal. The toast
 * gives way to failed saves, the undo toast and an active battle, and sits above the bottom bar
 * and footer.
 */
function WaitingResults() {
  return (
    <OutboxToast
      outbox={battleJournalOf(useApp())}
      language={useRoot(languageOf)}
      suppressed={useRoot((state) => failedSaves(state) > 0 || state.undoToast !== undefined || state.battleActive)}
      viewportBottomInset={useRoot((state) => state.bottomInset) + FOOTER_PX}
    />
  );
}

function keepTrying(services: AppServices): () => void {
  // Taken off the journal and called without it, so `retry` must not depend on `this`.
  const { retry } = battleJournalOf(services);
  // The first try goes out at once, whatever the timer is doing; the repeated ones are skipped
  // while an attempt is under way.
  void retry();
  return repeatWhileVisible(
    () => isAttemptInactive(services.timerDriver.machine.phase) && retry(),
    OUTBOX_RETRY_MS,
    pageWakefulness,
  );
}

export const subject: Subject = { places: { toasts: WaitingResults }, start: keepTrying };
