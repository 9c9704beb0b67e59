/** The one journal of room results. It lives as long as the app, whatever is on the screen. */
import { createOutboxStorage } from '../../battle/online/results/outbox-storage.ts';
import { BattleResultJournal } from '../../battle/online/results/result-journal.ts';
import { uploadBattleResult } from '../../battle/online/results/upload-result.ts';
import type { AppServices } from '../app-services.ts';

/**
 * Makes the journal that saves room solves to their session through `runMutation` and keeps those
 * still to be sent in an outbox. It is built at the first request and shared from then on.
 */
function createJournal({ changes, host: { netBattle } }: AppServices): BattleResultJournal {
  const journal = new BattleResultJournal(
    ({ context, solve }) => changes.runMutation(() => changes.store.saveNetSolve(context.sessionId, solve)),
    createOutboxStorage(),
  );
  // `netBattle` is called per upload and not here, so making the journal does not yet ask for the
  // connection.
  if (netBattle) journal.setUploader(async (record) => uploadBattleResult(record, await netBattle()));
  return journal;
}

/**
 * Keyed by the services, so two callers can't get rival journals over one outbox.
 */
const made = new WeakMap<AppServices, BattleResultJournal>();

export function battleJournalOf(services: AppServices): BattleResultJournal {
  const journal = made.get(services) ?? createJournal(services);
  made.set(services, journal);
  return journal;
}
