/**
 * The offer to take the last deletion back.
 *
 * It rests while anything is being removed: a press would be meant for what is just going, and bring back another
 * solve. It returns when nothing could be removed.
 */
import type { RootStore, UndoToast } from '../core/root-store.ts';

export class UndoOffer {
  private removals = 0;
  private latest: UndoToast | undefined;

  constructor(private readonly root: RootStore) {}

  /** `remove` answers with the new offer, with `true` when there is none, and with nothing when all is as it was. */
  async during(remove: () => Promise<UndoToast | boolean | undefined>): Promise<boolean> {
    const { root } = this;
    if (this.removals++ === 0) this.latest = root.getState().undoToast;
    root.setState({ undoToast: undefined });
    try {
      const removed = await remove();
      if (removed) this.latest = removed === true ? undefined : removed;
      return Boolean(removed);
    } finally {
      if (--this.removals === 0) root.setState({ undoToast: this.latest });
    }
  }
}
