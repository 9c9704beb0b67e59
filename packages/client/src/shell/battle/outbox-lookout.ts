/** Stands in for the journal until there is work for it: what an earlier run, or another tab, has left waiting. */

import { isAttemptInactive } from '../../base/timer-phase.ts';
import { pageWakefulness, repeatWhileVisible } from '../../battle/online/page-wakefulness.ts';
import { isOutboxEmpty, OUTBOX_RETRY_MS } from '../../battle/online/results/outbox-database.ts';
import type { Subject } from '../core/subject-loader.ts';

export const subject: Subject = {
  start({ root, timerDriver }) {
    async function look(): Promise<void> {
      // An outbox that can't be read is for the journal to report.
      if (!(await isOutboxEmpty().catch(() => false))) root.setState({ outboxInUse: true });
    }
    void look();
    return repeatWhileVisible(
      () => isAttemptInactive(timerDriver.machine.phase) && look(),
      OUTBOX_RETRY_MS,
      pageWakefulness,
    );
  },
};
