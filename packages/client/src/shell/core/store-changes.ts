/**
 * The one road of every change of stored data, and the toasts that tell how it went.
 *
 * Changes take their turns in the order in which they were asked for, each whole: what it reads, its writes to the
 * document and those to the pending solves. So a change looks its solve up when its turn has come, never on the
 * screen. The screen gets the document when no change waits any more, since an earlier one would take back what is
 * shown ahead of the store: a penalty on the readout, the text in a field.
 */
import type { TimerData } from '../../records/timer-records.ts';
import { MutationSequencer, type MutationToken } from '../../store/mutation-sequencer.ts';
import type { TimerStore } from '../../store/timer-store.ts';
import { appCopy } from '../../ui/app-words.ts';
import { languageOf } from './root-selectors.ts';
import type { RootStore } from './root-store.ts';
import { withTimerData } from './shown-data.ts';

const TOAST_MS = 3000;

/** Answers with the newest document that it has seen, if any. It must not await another change, which waits for it. */
export type Change = () => Promise<TimerData | undefined>;

export class StoreChanges {
  private readonly sequencer = new MutationSequencer();
  private lastTurn: Promise<unknown> = Promise.resolve();
  private newest: TimerData | undefined;
  private toastEnds: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly root: RootStore,
    readonly store: TimerStore,
  ) {}

  readonly applyTimerData = (timerData: TimerData): void => {
    this.newest = timerData;
    this.root.setState((state) => withTimerData(state, timerData));
  };

  /** Resolves when every change asked for so far has ended, well or not. */
  get settled(): Promise<unknown> {
    return this.lastTurn;
  }

  /** Fails as the change failed, so that the caller can say what was lost. */
  runMutation(change: Change): Promise<void> {
    const token = this.sequencer.beginMutation();
    const turn = this.lastTurn.then(() => this.takeTurn(change, token));
    this.lastTurn = turn.catch(() => undefined); // the caller received it
    return turn;
  }

  /** The same for commands without words of their own: a failure shows the general message. */
  tryRun(change: Change): Promise<boolean> {
    return this.reporting(this.runMutation(change));
  }

  /** A change during which no attempt may begin and the controls rest; fails with "Timer busy" beside another such. */
  async runAlone(change: Change): Promise<void> {
    if (this.root.getState().mutationBusy) throw new Error('Timer busy');
    this.root.setState({ mutationBusy: true });
    try {
      await this.runMutation(change);
    } finally {
      this.root.setState({ mutationBusy: false });
    }
  }

  /** The same for commands: beside another it is left out without a word, as their controls rest. */
  async tryAlone(change: Change): Promise<boolean> {
    return !this.root.getState().mutationBusy && this.reporting(this.runAlone(change));
  }

  /** Whether it went well; a failure shows the general message. */
  async reporting(work: Promise<unknown>): Promise<boolean> {
    try {
      await work;
      return true;
    } catch (error) {
      console.warn('[timer] change failed:', error);
      this.showToast(this.copy.actionFailed);
      return false;
    }
  }

  /** What is stored, for a change that goes on without. That the store can't be read shows where it is written. */
  loadIfReadable(): Promise<TimerData | undefined> {
    return this.store.load().catch(() => undefined);
  }

  get copy() {
    return appCopy[languageOf(this.root.getState())];
  }

  showToast(toastText: string): void {
    this.root.setState({ toastText });
    clearTimeout(this.toastEnds); // or the same words, said again, would go with the first
    this.toastEnds = setTimeout(() => this.root.setState({ toastText: '' }), TOAST_MS);
  }

  private async takeTurn(change: Change, token: MutationToken): Promise<void> {
    try {
      this.newest = (await change()) ?? this.newest;
    } catch (error) {
      this.newest = (await this.loadIfReadable()) ?? this.newest;
      throw error;
    } finally {
      if (this.newest) this.sequencer.commitIfLatest(token, this.newest, this.applyTimerData);
    }
  }
}
