/** Which scramble the timer shows: making new ones, stepping back and forth, starting over when the source changed. */
import type { ScrambleSourceKind } from '../scramble/scramble-providers.ts';
import { isManualScrambleSource } from '../scramble/scramble-providers.ts';
import {
  createScrambleSlot,
  currentScrambleSlot,
  emptyScrambleHistory,
  nextScrambleSlot,
  previousScrambleSlot,
  pushScrambleSlot,
  type ScrambleHistory,
  ScrambleRequestGate,
  type ScrambleSlot,
  updateScrambleSlot,
} from '../scramble/scramble-slots.ts';
import type { ScrambleSupply } from '../scramble/scramble-supply.ts';
import { activeEvent } from './root-selectors.ts';
import type { RootStore } from './root-store.ts';

/**
 * The history lives in the root store, not here, so methods read it afresh and write a new one
 * back. A slot carries the source, event and identity it was made for, and these decide whether it
 * still fits.
 */
export class ScrambleQueue {
  private readonly root: RootStore;
  private readonly supply: ScrambleSupply;
  private readonly gate = new ScrambleRequestGate();

  constructor(root: RootStore, supply: ScrambleSupply) {
    this.root = root;
    this.supply = supply;
  }

  /** Starts over when what the current scrambles were made for no longer holds. */
  follow(): void {
    const { scrambleHistory } = this.root.getState();
    const slot = currentScrambleSlot(scrambleHistory);
    // Begins with an empty history, so that previous() can't lead back to scrambles made for
    // another source.
    if (!slot || !this.isCurrent(slot)) this.create(emptyScrambleHistory);
  }

  previous(): void {
    const history = previousScrambleSlot(this.root.getState().scrambleHistory);
    if (history) this.show(history);
  }

  /**
   * Goes through slots already made before it makes one: two steps back from the newest, the first
   * two advances only revisit, and the third creates.
   */
  advance(): void {
    const { scrambleHistory } = this.root.getState();
    const next = nextScrambleSlot(scrambleHistory);
    if (next) this.show(next);
    else this.create(scrambleHistory);
  }

  /** Fills the current slot once more, after a failure or a time in which nobody waited for it. */
  refill(): void {
    // The slot's state isn't looked at, so even a ready one returns to loading and is filled
    // again.
    const slot = this.current;
    if (slot) void this.fill(slot);
  }

  get current(): ScrambleSlot | undefined {
    return currentScrambleSlot(this.root.getState().scrambleHistory);
  }

  /** Whether an attempt may start on the current scramble. */
  get canStart(): boolean {
    const slot = this.current;
    if (slot?.availability !== 'ready' || !this.isCurrent(slot)) return false;
    // Empty text is enough only for a manual source.
    return slot.scramble !== '' || isManualScrambleSource(slot.event, slot.source);
  }

  dispose(): void {
    this.gate.cancel();
  }

  /**
   * Source and event may be unchanged while the supply now gives another identity; that alone
   * makes a slot stale.
   */
  private isCurrent(slot: ScrambleSlot): boolean {
    const { source, event } = this.wanted;
    return (
      slot.source === source && slot.event === event && slot.sourceIdentity === this.supply.identify(source, event)
    );
  }

  private get wanted(): { source: ScrambleSourceKind; event: ScrambleSlot['event'] } {
    const state = this.root.getState();
    return { source: state.scrambleSource, event: activeEvent(state) };
  }

  private create(history: ScrambleHistory): void {
    const { source, event } = this.wanted;
    this.show(pushScrambleSlot(history, createScrambleSlot(event, source, this.supply.identify(source, event))));
  }

  private show(scrambleHistory: ScrambleHistory): void {
    this.root.setState({ scrambleHistory, scrambleCopied: false });
    const slot = currentScrambleSlot(scrambleHistory);
    // A ready slot, as after a step back, is shown as it is; one still loading gets a request of
    // its own.
    if (slot?.availability === 'loading') void this.fill(slot);
  }

  private async fill(slot: ScrambleSlot): Promise<void> {
    const request = this.gate.begin();
    this.update(slot, { availability: 'loading' });
    const patch = await this.supply.fill(slot, request.signal);
    this.gate.finish(request);
    // The wait may have outlived the request, and the answer to an aborted one is dropped.
    if (!request.signal.aborted) this.update(slot, patch);
  }

  private update(slot: ScrambleSlot, patch: Parameters<typeof updateScrambleSlot>[3]): void {
    const { scrambleHistory } = this.root.getState();
    // The history is read at this moment, as it may have moved on during the wait; the slot is
    // addressed by id and identity, not by position. An unchanged history is not written back.
    const next = updateScrambleSlot(scrambleHistory, slot.id, slot.sourceIdentity, patch);
    if (next !== scrambleHistory) this.root.setState({ scrambleHistory: next });
  }
}
