/**
 * Every change of stored data that the screens make, and the toasts that tell how it went.
 *
 * The store does the changes one after the other; here an answer reaches the screen only while no newer
 * change has begun.
 */
import type { TimerData } from '../../records/timer-records.ts';
import { MutationSequencer, type MutationToken } from '../../store/mutation-sequencer.ts';
import type { TimerStore } from '../../store/timer-store.ts';
import { appCopy } from '../../ui/app-words.ts';
import { languageOf } from './root-selectors.ts';
import type { RootStore } from './root-store.ts';

const TOAST_MS = 3000;

export class StoreChanges {
  readonly store: TimerStore;
  private readonly root: RootStore;
  private readonly sequencer = new MutationSequencer();

  constructor(root: RootStore, store: TimerStore) {
    this.root = root;
    this.store = store;
  }

  readonly applyTimerData = (timerData: TimerData): void =>
    this.root.setState(({ pendingSolves }) => ({
      timerData,
      pendingSolves: pendingSolves.filter(({ state }) => state !== 'saved'),
    }));

  begin(): MutationToken {
    return this.sequencer.beginMutation();
  }

  commit(token: MutationToken, data: TimerData): boolean {
    return this.sequencer.commitIfLatest(token, data, this.applyTimerData);
  }

  /** Brings back what is stored after a failed change. That the store can't be read either is no further news. */
  async reload(token: MutationToken): Promise<void> {
    await this.sequencer.reloadIfLatest(token, () => this.store.load(), this.applyTimerData).catch(() => false);
  }

  /** Fails as the operation failed, so that the caller can say what was lost. */
  async run(operation: () => Promise<TimerData>): Promise<void> {
    const token = this.begin();
    try {
      this.commit(token, await operation());
    } catch (error) {
      await this.reload(token);
      throw error;
    }
  }

  /** The same for commands without words of their own: a failure shows the general message. */
  async tryRun(operation: () => Promise<TimerData>): Promise<boolean> {
    try {
      await this.run(operation);
      return true;
    } catch (error) {
      console.warn('[timer] change failed:', error);
      this.toast(this.copy.actionFailed);
      return false;
    }
  }

  /** A change beside which no other may begin, nor an attempt; it is not made while another such change runs. */
  async tryAlone(operation: () => Promise<TimerData>): Promise<boolean> {
    if (this.root.getState().mutationBusy) return false;
    this.root.setState({ mutationBusy: true });
    const isDone = await this.tryRun(operation);
    this.root.setState({ mutationBusy: false });
    return isDone;
  }

  get copy() {
    return appCopy[languageOf(this.root.getState())];
  }

  toast(toastText: string): void {
    this.root.setState({ toastText });
    setTimeout(() => {
      if (this.root.getState().toastText === toastText) this.root.setState({ toastText: '' });
    }, TOAST_MS);
  }
}
