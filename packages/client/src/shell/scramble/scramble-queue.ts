/** Which scramble the timer shows: making new ones, stepping back and forth, starting over when the source changed. */
import { type ScrambleSourceKind, scrambleSourceKinds } from '../../records/timer-records.ts';
import { poolSituationOf } from '../../scramble/official/pool-situation.ts';
import { isManualScrambleSource } from '../../scramble/scramble-providers.ts';
import {
  canStartWithScramble,
  createScrambleSlot,
  currentScrambleSlot,
  emptyScrambleHistory,
  nextScrambleSlot,
  previousScrambleSlot,
  pushScrambleSlot,
  type ScrambleHistory,
  ScrambleRequestGate,
  type ScrambleSlot,
  type ScrambleSlotPatch,
  updateScrambleSlot,
} from '../../scramble/scramble-slots.ts';
import { type ScrambleStatus, scramblePoolNotice } from '../../scramble/scramble-status.ts';
import { OPTIMAL_IDENTITY, type ScrambleSupply } from '../../scramble/scramble-supply.ts';
import { withoutAccount } from '../../scramble/scramble-wishes.ts';
import { activeEvent, timerLive } from '../core/root-selectors.ts';
import type { RootState, RootStore } from '../core/root-store.ts';

export class ScrambleQueue {
  private readonly slotRequestGate = new ScrambleRequestGate();
  private followedAccount: RootState['account'] | undefined;

  constructor(
    private readonly root: RootStore,
    private readonly supply: ScrambleSupply,
  ) {}

  /**
   * Starts over when what the current scrambles were made for no longer holds, and takes up a slot that a resting
   * source left unfilled. To be called whenever settings, source, view or sign-in have changed.
   */
  follow(): void {
    const slot = this.current;
    const { account } = this.root.getState();
    const isAccountNew = account !== this.followedAccount;
    this.followedAccount = account;
    this.supply.workAhead(timerLive(this.root.getState()) ? this.supply.wishesFor(...this.wanted) : undefined);
    if (!slot || !this.isCurrent(slot)) {
      this.supply.startOver();
      const fresh = this.createSlot();
      this.showSlotHistory(
        pushScrambleSlot(emptyScrambleHistory, (isAccountNew && slot && this.carryOver(slot, fresh)) || fresh),
      );
    } else if (slot.availability === 'loading' && !this.slotRequestGate.isBusy) this.fill(slot);
  }

  previous(): void {
    const history = previousScrambleSlot(this.root.getState().scrambleHistory);
    if (history) this.showSlotHistory(history);
  }

  advanceScramble(): void {
    // Until a seed's scramble is counted, a slot after it would get the same number.
    if (this.current?.seedRequest && this.current.availability === 'loading') return;
    const { scrambleHistory } = this.root.getState();
    this.showSlotHistory(nextScrambleSlot(scrambleHistory) ?? pushScrambleSlot(scrambleHistory, this.createSlot()));
  }

  /** Fills the current slot once more after a failure. */
  refill(): void {
    const slot = this.current;
    if (slot?.failure) this.fill(slot);
  }

  /** Makes the scramble of an earlier solve the current one. */
  replay(text: string): void {
    const scramble = text.trim();
    if (!scramble) return;
    const slot = this.createSlot();
    const history = pushScrambleSlot(this.root.getState().scrambleHistory, slot);
    const sourceSnapshot = { kind: 'manual', identity: `replay:${slot.id}` } as const;
    this.showSlotHistory(
      updateScrambleSlot(history, slot.id, slot.sourceIdentity, { availability: 'ready', scramble, sourceSnapshot }),
    );
  }

  get current(): ScrambleSlot | undefined {
    return currentScrambleSlot(this.root.getState().scrambleHistory);
  }

  /** Whether an attempt may start on the current scramble. */
  get canStartTimer(): boolean {
    const slot = this.current;
    if (!slot) return false;
    return canStartWithScramble({
      availability: slot.availability,
      sourceMatches: this.isCurrent(slot),
      emptyScrambleAllowed: isManualScrambleSource(slot.event, slot.source),
      scramble: slot.scramble,
    });
  }

  /** Why there is no scramble to show. */
  get notice(): ScrambleStatus | undefined {
    const unindexed = this.supply.sources.official.isCompetitionUnindexed();
    return scramblePoolNotice(this.current, poolSituationOf(this.supply.wishesFor(...this.wanted), unindexed));
  }

  get offeredSources(): ScrambleSourceKind[] {
    const { isAvailable } = this.supply.sources.official;
    return scrambleSourceKinds.filter((kind) => kind !== 'wca' || isAvailable);
  }

  private isCurrent({ source, event, sourceIdentity }: ScrambleSlot): boolean {
    const [wantedSource, wantedEvent] = this.wanted;
    if (source !== wantedSource || event !== wantedEvent) return false;
    return sourceIdentity === this.supply.identifyScrambleSource(source, event);
  }

  private get wanted(): [source: ScrambleSourceKind, event: ScrambleSlot['event']] {
    const state = this.root.getState();
    return [state.scrambleSource, activeEvent(state)];
  }

  private createSlot(): ScrambleSlot {
    const [source, event] = this.wanted;
    return createScrambleSlot(event, source, this.supply.identifyScrambleSource(source, event));
  }

  /** A session comes and goes unasked, when the shown scramble may be on the cube already: that one stays. */
  private carryOver(shown: ScrambleSlot, { sourceIdentity, event, source }: ScrambleSlot): ScrambleSlot | undefined {
    if (shown.availability !== 'ready' || withoutAccount(shown.sourceIdentity) !== withoutAccount(sourceIdentity))
      return;
    const { kind, identity } = shown.sourceSnapshot;
    const isPlain = kind === 'random' && !identity.startsWith(OPTIMAL_IDENTITY);
    const nonOptimal = isPlain && this.supply.wishesFor(source, event).optimalQueueKey !== '';
    return Object.freeze({ ...shown, sourceIdentity, nonOptimal });
  }

  private showSlotHistory(scrambleHistory: ScrambleHistory): void {
    this.root.setState({ scrambleHistory });
    const slot = currentScrambleSlot(scrambleHistory);
    if (slot?.availability === 'loading') this.fill(slot);
  }

  private fill(slot: ScrambleSlot): void {
    const request = this.slotRequestGate.begin();
    const note = (patch: ScrambleSlotPatch | undefined) => {
      if (patch && !request.signal.aborted) this.update(slot, patch);
    };
    const finish = (patch: ScrambleSlotPatch | undefined) => {
      this.slotRequestGate.finish(request);
      note(patch);
    };
    if (slot.failure) note({ availability: 'loading' });
    const answer = this.supply.fillScrambleSlot({ slot: this.withoutSpentSeed(slot), signal: request.signal, note });
    if (answer instanceof Promise) void answer.then(finish);
    else finish(answer);
  }

  /** A seeded slot that was passed over asks for a new number once another slot has shown its own. */
  private withoutSpentSeed(slot: ScrambleSlot): ScrambleSlot {
    const { seedRequest, ...unasked } = slot;
    const showsIt = (other: ScrambleSlot) =>
      other.availability === 'ready' && other.seedRequest?.ticket.index === seedRequest?.ticket.index;
    return seedRequest && this.root.getState().scrambleHistory.list.some(showsIt) ? unasked : slot;
  }

  private update(slot: ScrambleSlot, patch: ScrambleSlotPatch): void {
    const { scrambleHistory } = this.root.getState();
    const next = updateScrambleSlot(scrambleHistory, slot.id, slot.sourceIdentity, patch);
    if (next !== scrambleHistory) this.root.setState({ scrambleHistory: next });
  }
}
