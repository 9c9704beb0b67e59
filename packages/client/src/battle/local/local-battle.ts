/**
 * A local battle under way: feeds every input through the rules and does what they ask for.
 *
 * All players share one event, and so one scramble and one request for the next.
 */

import { createStore } from 'zustand/vanilla';
import { createRandomId } from '../../base/timer-environment.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import { isEvent333 } from '../../catalogue/timer-events.ts';
import { scrambleToFacelets } from '../../puzzles/training/packed-cubie.ts';
import type { TimerMachineEvent } from '../../timer/timer-machine.ts';
import { assignBattleKey, createLocalBattleKeyStore, DEFAULT_LOCAL_BATTLE_KEYS } from './battle-keys.ts';
import { cleared, type LocalBattleEffect, type LocalBattleEvent, localBattleReducer } from './battle-reducer.ts';
import { buildLocalBattleRound } from './battle-rounds.ts';
import {
  generateLocalBattleScramble,
  type LocalBattleScramble,
  type LocalBattleScrambleProvider,
} from './battle-scrambles.ts';
import {
  defaultLocalBattleSettings,
  type LocalBattleSettings,
  loadBattleSettings,
  saveBattleSettings,
} from './battle-settings.ts';
import {
  createLocalBattleState,
  isRoundComplete,
  type LocalBattlePlayer,
  type LocalBattleState,
  nextSharedCubeHolder,
} from './battle-state.ts';
import type { BattleStorage } from './battle-storage.ts';
import { loadOpenRound, saveOpenRound } from './open-round.ts';
import { RoundHistory } from './round-history.ts';

const EVENT_KEY = 'battle_puzzle';

export interface LocalView {
  readonly battle: LocalBattleState;
  readonly settings: LocalBattleSettings;
  /**
   * The position in the list is the player's id.
   */
  readonly keys: readonly string[];
  /** The answer that brought the scramble now shown. */
  readonly answer: LocalBattleScramble | undefined;
  /**
   * Stays true until the next request begins or an open round is resumed.
   */
  readonly scrambleFailed: boolean;
  /**
   * An id used as an index into `battle.players`, so it must stay below the number of players.
   */
  readonly cubeHolder: number;
  /** Something could not be read, stored or handed over. */
  readonly warning: boolean;
}

/**
 * `open` puts this back before it reads the store, so these values stand for whatever can't be
 * read.
 */
const firstView: LocalView = {
  battle: createLocalBattleState(),
  settings: defaultLocalBattleSettings,
  keys: DEFAULT_LOCAL_BATTLE_KEYS,
  answer: undefined,
  scrambleFailed: false,
  cubeHolder: 0,
  warning: false,
};

/**
 * The id decides which stored round a write replaces; `ts` lets windows that share an open round
 * recognise each other's.
 */
const newRound = () => ({ id: createRandomId(), ts: Date.now() });

/**
 * Input arrives at `dispatch`, which publishes the new state and then carries out the effects. An
 * effect may dispatch again, at once or later: a hold timer reports ready, a finished round asks
 * for a scramble, and its answer comes back as input.
 */
export class LocalBattle {
  readonly view = createStore(() => firstView);
  readonly history: RoundHistory;
  /**
   * One timer for each player. The entry of a timer that has fired stays, and clearing it again
   * does nothing.
   */
  private readonly holds = new Map<number, ReturnType<typeof setTimeout>>();
  /**
   * Outlives the end of the round while its results are on the screen, so a later penalty still
   * finds the stored round.
   */
  private round = newRound();
  private provider: LocalBattleScrambleProvider | undefined;
  /**
   * The request for the latest scramble; a new one, a resumed round and `close` abort it.
   */
  private request: AbortController | undefined;

  constructor(private readonly storage: BattleStorage) {
    this.history = new RoundHistory(storage);
  }

  private get battle(): LocalBattleState {
    return this.view.getState().battle;
  }

  private get event(): TimerEventId {
    return this.battle.players[0]!.event;
  }

  /** The first call opens the battle; a later one starts over if the players or the source are others. */
  play(playerCount: number, provider: LocalBattleScrambleProvider): void {
    const before = this.provider;
    // Set before anything is dispatched, because the requests below already fetch from it.
    this.provider = provider;
    if (!before) {
      this.open(playerCount);
      return;
    }
    const hasNewPlayers = this.dispatch({ type: 'set-player-count', playerCount });
    // With holder 3 and a change to 2 players, the index would point past the list, so player 0
    // takes the cube.
    if (hasNewPlayers && this.view.getState().cubeHolder >= playerCount) this.passCubeTo(0);
    // An open round kept for the new number brings its own scramble, so none is requested.
    if (hasNewPlayers && this.resume(playerCount)) return;
    if (hasNewPlayers || provider !== before) this.nextScramble(false);
  }

  /**
   * Without a provider nothing is fetched, and the next `play` opens the battle anew from the
   * store.
   */
  close(): void {
    this.provider = undefined;
    this.request?.abort();
    for (const hold of this.holds.values()) clearTimeout(hold);
  }

  /**
   * Answers whether the rules took the input; a refused one changes nothing.
   */
  dispatch(input: LocalBattleEvent): boolean {
    const before = this.battle;
    const step = localBattleReducer(before, input, this.view.getState().settings);
    if (!step.accepted) return false;
    const isFinishing = isRoundComplete(step.state) && !isRoundComplete(before);
    const state = isFinishing ? this.withoutStoredTimes(step.state) : step.state;
    // When times are dropped the round is open again. Its end must then not be carried out, or the
    // next scramble would be requested too early.
    const effects = step.effects.filter(({ type }) => type !== 'round-complete' || isRoundComplete(state));
    const startsOver = input.type === 'request-next-scramble' && !input.preserveResults;
    // A request that preserves the results keeps the round's identity. The change comes before the
    // saving and the effects below, which both use the id.
    if (startsOver || effects.some(({ type }) => type === 'round-reset')) this.round = newRound();
    // Published before the effects run, since they read the battle from the view.
    this.view.setState({ battle: state });
    const isJudgedAnew = ({ id, result, penalty }: LocalBattlePlayer) =>
      result !== before.players[id]?.result || penalty !== before.players[id]?.penalty;
    if (state.players.some(isJudgedAnew)) {
      // Filed under the number of players before the input. A change from 3 to 2 thus updates the
      // record for 3 and leaves the one for 2 to be resumed.
      const battle = { ...state, playerCount: before.playerCount };
      this.attempt(() => saveOpenRound(this.storage, this.round.id, { ts: this.round.ts, battle }));
    }
    for (const effect of effects) this.carryOut(effect, isRoundComplete(before));
    return true;
  }

  act(playerId: number, action: TimerMachineEvent): boolean {
    return this.dispatch({ type: 'player-timer', playerId, action });
  }

  /** Also of a timer that the cube has armed, which no finger holds. */
  cancelPresses(): void {
    for (const { id } of this.battle.players) this.act(id, { type: 'cancel-press' });
  }

  chooseEvent(event: TimerEventId): void {
    // An event that can't be stored is still played; only the warning appears.
    if (this.dispatch({ type: 'set-event', event })) this.attempt(() => this.storage.setItem(EVENT_KEY, event));
  }

  retryScramble(): void {
    // After a finished round the results stay on the screen; in the middle of one, the round
    // starts over.
    this.nextScramble(isRoundComplete(this.battle));
  }

  changeSettings(patch: Partial<LocalBattleSettings>): void {
    this.attempt(() => {
      const settings = { ...this.view.getState().settings, ...patch };
      // Saved first: if this throws, the view keeps the old settings. A success clears the warning
      // only if no round is still waiting to be stored.
      saveBattleSettings(this.storage, settings);
      this.view.setState({ settings, warning: this.history.hasUnsaved });
    });
  }

  assignKey(playerId: number, key: string): void {
    const keys = assignBattleKey(this.view.getState().keys, playerId, key);
    // Unlike the settings, new keys apply at once, even if saving them fails.
    this.view.setState({ keys });
    createLocalBattleKeyStore(this.storage).save(keys).catch(this.warn);
  }

  async deleteRound(id: string): Promise<boolean> {
    const isDeleted = await this.stored(this.history.delete(id));
    // The results on the screen go only once the store has let go of their round; deleting an
    // older one leaves them alone.
    if (isDeleted && id === this.round.id) this.dispatch({ type: 'reset-round' });
    return isDeleted;
  }

  async clearRounds(): Promise<boolean> {
    const isCleared = await this.stored(this.history.clear());
    if (isCleared) this.dispatch({ type: 'reset-round' });
    return isCleared;
  }

  async resetAll(): Promise<boolean> {
    const isCleared = await this.clearRounds();
    // Clearing alone keeps the scramble; this also asks for a new one, and does neither if the
    // store refuses.
    if (isCleared) this.nextScramble(false);
    return isCleared;
  }

  /**
   * The id is not checked, so the caller must name a player of this battle.
   */
  passCubeTo(cubeHolder: number): void {
    this.view.setState({ cubeHolder });
  }

  /** Reaching the scrambled state arms the holder's timer, and the turn after that starts it. */
  cubeTurned(atMs: number, facelets: string | undefined): void {
    const { id, event, scramble } = this.battle.players[this.view.getState().cubeHolder]!;
    if (!isEvent333(event)) return;
    const nowMs = performance.now();
    // Tried before arming. In the reverse order the turn that completes the scramble would arm the
    // timer and start it at once.
    this.act(id, { type: 'start-from-cube', nowMs, atMs });
    if (scramble && facelets && facelets === scrambleToFacelets(scramble))
      this.act(id, { type: 'arm-from-cube', nowMs });
  }

  cubeSolved(atMs: number): void {
    const holder = this.view.getState().cubeHolder;
    if (!isEvent333(this.event) || !this.act(holder, { type: 'stop-from-cube', nowMs: performance.now(), atMs }))
      return;
    // Looked up after the stop, so the holder's new result counts. If nobody is left to solve, the
    // cube stays where it is.
    this.passCubeTo(nextSharedCubeHolder(this.battle, holder) ?? holder);
  }

  /**
   * An arrow property, so it can be handed to `catch` without losing `this`.
   */
  warn = (error: unknown): void => {
    console.warn('[battle] failed:', error);
    this.view.setState({ warning: true });
  };

  private open(playerCount: number): void {
    this.view.setState(firstView);
    // Each read has its own attempt, so one that fails doesn't cost the others.
    const event = this.attempt(() => this.storage.getItem(EVENT_KEY));
    const settings = this.attempt(() => loadBattleSettings(this.storage)) ?? defaultLocalBattleSettings;
    this.view.setState({ settings, battle: createLocalBattleState(playerCount, event) });
    // The history and the keys arrive later; until then the list is empty and the default keys
    // apply.
    this.history.load().catch(this.warn);
    const keys = createLocalBattleKeyStore(this.storage).load();
    keys.then((keys) => this.view.setState({ keys }), this.warn);
    // Sets the event the battle already has, for the sake of the scramble request that follows.
    if (!this.resume(playerCount)) this.dispatch({ type: 'set-event', event: this.event });
  }

  private resume(playerCount: number): boolean {
    const open = this.attempt(() => loadOpenRound(this.storage, playerCount));
    if (!open) return false;
    // An answer still on its way belongs to the round that is being replaced.
    this.request?.abort();
    // Another window may finish it too, and one id for both would let the later replace the earlier.
    this.round = { ...newRound(), ts: open.ts };
    this.view.setState({ battle: open.battle, answer: undefined, scrambleFailed: false });
    return true;
  }

  /** Times that another window has stored with its end of this round count there: here their players solve anew. */
  private withoutStoredTimes(battle: LocalBattleState): LocalBattleState {
    // If the store can't be read, no twin is known and every time counts. With [1000, 2000] stored
    // and 1000 and 3000 here, player 0 is cleared and player 1 keeps 3000. Attempts are found by
    // position, which has to match the player's id.
    const twins = this.attempt(() => this.history.begunAt(this.round.ts)) ?? [];
    const isStored = ({ id, result }: LocalBattlePlayer) =>
      result !== null && twins.some(({ attempts }) => attempts[id]?.solve.timeMs === result.timeMs);
    return { ...battle, players: battle.players.map((player) => (isStored(player) ? cleared(player) : player)) };
  }

  private nextScramble(preserveResults: boolean): void {
    this.dispatch({ type: 'request-next-scramble', event: this.event, preserveResults });
  }

  /** `wasComplete`: the round is stored already, and only a penalty has changed. */
  private carryOut(effect: LocalBattleEffect, wasComplete: boolean): void {
    if (effect.type === 'request-scramble') void this.fetchScramble(effect.event, effect.revision);
    else if (effect.type === 'round-complete') {
      const round = buildLocalBattleRound(this.battle, this.round.id, this.round.ts);
      // The id is still that of the first write, so a changed penalty replaces the round.
      if (round) void this.stored(this.history.record(round));
      // Another request after a mere penalty change would discard the scramble already shown.
      if (!wasComplete) this.nextScramble(true);
    } else if (effect.type === 'player-timer') {
      const { playerId } = effect;
      // Whatever the timer does next ends the old hold, so a finger lifted early can't make it
      // ready afterwards.
      clearTimeout(this.holds.get(playerId));
      if (effect.effect !== 'hold-started') return;
      const getReady = () => this.act(playerId, { type: 'hold-ready' });
      this.holds.set(playerId, setTimeout(getReady, this.view.getState().settings.holdMs));
    }
  }

  private async fetchScramble(event: TimerEventId, revision: number): Promise<void> {
    if (!this.provider) return;
    this.request?.abort();
    this.request = new AbortController();
    // Kept locally, because `this.request` may be a newer one by the time the answer arrives.
    const { signal } = this.request;
    this.view.setState({ answer: undefined, scrambleFailed: false });
    // The strip says that it failed, and offers another try.
    const answer = await generateLocalBattleScramble(event, this.provider, signal).catch(() => undefined);
    if (signal.aborted) return;
    const outcome = answer
      ? ({ type: 'scramble-ready', scramble: answer.scramble, source: answer.source } as const)
      : ({ type: 'scramble-failed' } as const);
    // The event and revision let the rules refuse an outdated answer; the view then keeps what it
    // shows.
    if (this.dispatch({ ...outcome, event, revision })) this.view.setState({ answer, scrambleFailed: !answer });
  }

  /**
   * Gives undefined on failure, so callers need a fallback where they use the value.
   */
  private attempt<Value>(work: () => Value): Value | undefined {
    try {
      return work();
    } catch (error) {
      this.warn(error);
      return undefined;
    }
  }

  /**
   * Turns a failure into false and a warning, so callers may leave the promise unawaited.
   */
  private async stored(write: Promise<void>): Promise<boolean> {
    try {
      await write;
      this.view.setState({ warning: false });
      return true;
    } catch (error) {
      this.warn(error);
      return false;
    }
  }
}
