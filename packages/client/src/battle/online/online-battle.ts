/**
 * One player's visit to online rooms: the way in and out, the timer, and what it tells the room.
 *
 * The screen draws `view`, which changes only when something looks different: most answers of the room do not.
 */
import { createStore } from 'zustand/vanilla';
import { shallow } from 'zustand/vanilla/shallow';
import type { LocalizedText } from '../../base/localized-text.ts';
import { isAttemptInactive } from '../../base/timer-phase.ts';
import { isEvent333OrOh } from '../../catalogue/timer-events.ts';
import type { Quaternion } from '../../puzzles/cube/quaternions.ts';
import { scrambleToFacelets } from '../../puzzles/training/packed-cubie.ts';
import { type AttemptContext, type AttemptRecord, AttemptRecorder } from '../../recon/recording/attempt-recorder.ts';
import type { RecordedDevice } from '../../recon/recording/solve-recorder.ts';
import { TimerDriver } from '../../timer/timer-driver.ts';
import type { TimerResult, TimerTransition } from '../../timer/timer-machine.ts';
import { appCopy } from '../../ui/app-words.ts';
import type { Wakefulness } from './page-wakefulness.ts';
import { netResultSolveId } from './results/journal-entry.ts';
import type { BattleResultJournal } from './results/result-journal.ts';
import type { BattleApiClient, BattleCredentials, PlayerIdentity } from './room/battle-api.ts';
import { battleErrorText } from './room/battle-error-texts.ts';
import { createExclusiveGate } from './room/exclusive-gate.ts';
import { roomLook } from './room/room-rules.ts';
import { BattleRoomSession, pollBattleRoom, type RoomCall, restoreBattleRoom } from './room/room-session.ts';
import { type BattleRoomState, normalizeRoomCode, type RoomEvent, type RoomPenalty } from './room/room-state.ts';
import type { NetBattle } from './room/session-store.ts';
import { RoomClock } from './room-clock.ts';
import { type Seat, seatOf } from './seat.ts';

/**
 * The longest wait between two looks at a countdown.
 */
const COUNTDOWN_TICK_MS = 50;
const actionFailed = { en: appCopy.en.actionFailed, zh: appCopy.zh.actionFailed };

export type RoomLayer = 'picker' | 'admin' | 'standings' | 'rename' | 'qr';

/**
 * Changes are merged into this by set: a field that is left out keeps its value, and one passed as
 * undefined is cleared.
 */
export interface OnlineView {
  /** None in the lobby. */
  readonly seat?: Seat | undefined;
  /** A request that the controls wait for is on its way. */
  readonly busy?: boolean;
  readonly error?: LocalizedText | undefined;
  /** Whole seconds to the synchronized start. */
  readonly countdown?: number | undefined;
  readonly layer?: RoomLayer | undefined;
  readonly recap?: AttemptRecord | undefined;
  /** The name under which a restored room was entered. */
  readonly restoredName?: string;
}

/** The app around the battle, asked at each use. */
export interface Surroundings {
  readonly sessionId: string;
  readonly holdMs: number;
  readonly inspectionSec: number;
  readonly recordGyro: boolean;
  readonly inputBlocked: boolean;
  /** The connected smart cube. */
  readonly device?: RecordedDevice | undefined;
  /** Closes whatever the app has open over the timer. */
  uncover(): void;
}

/**
 * Stands between the room on the server and the timer on this device. States from the session pass
 * through show and refreshSeat, which build a Seat and publish it in view. The other way, the
 * driver's callbacks report phases to the room and hand a finished attempt to the recorder, whose
 * record goes into the journal; the journal's own changes then refresh the seat again. Entering
 * ends in sitDown and each way out in standUp, which must leave nothing of the old room behind.
 */
export class OnlineBattle {
  readonly view = createStore<OnlineView>(() => ({}));
  /**
   * Gives out tokens for entering and restoring, so that an answer which comes too late can be
   * told from the current one.
   */
  private readonly gate = createExclusiveGate();
  private readonly recorder = new AttemptRecorder();
  private readonly client: BattleApiClient;
  /**
   * Set by sitDown and cleared by standUp. While it is undefined, refreshSeat publishes nothing.
   */
  private member: { credentials: BattleCredentials; stopPolling(): void } | undefined;
  /**
   * room is the state to draw and keeps its identity as long as its look stays equal; latest is
   * the newest state, even when nothing visible changed.
   */
  private shown: { room: BattleRoomState; look: string; latest: BattleRoomState } | undefined;
  private clock = new RoomClock();
  /**
   * The scheduled start that has already been used, so that later states carrying the same startAt
   * do not start the timer again.
   */
  private firedStartAt: number | undefined;
  private countdownTick: ReturnType<typeof setTimeout> | undefined;
  /**
   * The save of the newest record. record handles both outcomes, so waiting for this does not
   * throw.
   */
  private recording: Promise<unknown> = Promise.resolve();

  private readonly session = new BattleRoomSession({
    onState: (displayed, latest) => this.show(displayed, latest),
    onError: (error) => this.fail(error),
    // The order matters: forgetRoom empties the view and would wipe out the message that fail puts
    // there.
    onGone: (reason) => {
      this.forgetRoom();
      this.fail(reason);
    },
    isTiming: () => this.isRunning,
  });

  /**
   * The options are worked out from the present state at each call. Input stays enabled during a
   * run even if a layer opens or the app blocks input, or the run could not be stopped. A start
   * needs a scramble that has arrived and no result yet, which keeps a round to one attempt.
   */
  readonly driver = new TimerDriver(() => {
    const { holdMs, inspectionSec, inputBlocked } = this.surroundings();
    const { seat, layer } = this.view.getState();
    return {
      holdMs,
      inspectionSec,
      enabled: this.isRunning || (!inputBlocked && layer === undefined),
      canStart: seat !== undefined && seat.scramble !== '' && !seat.result,
      onStart: (startedAtMs) => this.begin(startedAtMs),
      onTransition: (transition) => this.postStatus(transition),
      onComplete: (result) => this.complete(result),
    };
  });

  constructor(
    private readonly net: NetBattle,
    private readonly journal: BattleResultJournal,
    private readonly page: Wakefulness,
    private readonly surroundings: () => Surroundings,
  ) {
    this.client = net.client;
  }

  /**
   * Prefers the room clock, then the time in the latest state, and gives 0 when there is neither.
   */
  get serverNowMs(): number {
    return this.clock.nowMs ?? this.shown?.latest.now ?? 0;
  }

  /** Returns what closes it. Closing does not leave the room: the next opening is back in it. */
  open(): () => void {
    // Lets restoreBattleRoom ask, through current, whether this opening still counts.
    const token = this.gate.beginBackground();
    void restoreBattleRoom({
      current: () => this.gate.isCurrent(token),
      // The outbox first: a round whose result still waits there must not start again.
      load: () => this.journal.retry().then(this.net.sessions.load),
      clear: this.net.sessions.clear,
      getRoom: this.client.getNetRoom,
      restored: (stored, room) => {
        this.set({ restoredName: stored.name, error: undefined });
        this.sitDown(room, stored);
      },
      error: this.fail,
    });
    // refreshSeat asks the journal for this round's result, so a change there can alter the seat
    // without any word from the room.
    const unsubscribe = this.journal.subscribe(() => this.refreshSeat());
    return () => {
      unsubscribe();
      this.standUp();
    };
  }

  create(event: RoomEvent, identity: PlayerIdentity): Promise<void> {
    return this.enter(identity, () => this.client.createNetRoom(event, identity));
  }

  join(code: string, identity: PlayerIdentity): Promise<void> {
    return this.enter(identity, () => this.client.joinNetRoom(normalizeRoomCode(code), identity));
  }

  /**
   * The seat is read first because forgetRoom empties the view it comes from. The server is told
   * last and not waited for, so the screen is back in the lobby at once.
   */
  leave(): void {
    const { seat } = this;
    this.forgetRoom();
    if (seat) this.sayGoodbye(seat.room.code, seat.credentials);
  }

  /**
   * An arrow property, because open passes it on as a bare function and a method would lose its
   * this.
   */
  readonly fail = (error: unknown): void => this.set({ error: battleErrorText(error) });

  readonly openLayer = (layer: RoomLayer | undefined): void => this.set({ layer });

  /**
   * A press goes to the timer if it can stop a run or start one freely. In a gated room it
   * switches the player's readiness instead, unless the round already has a result or something
   * covers the timer.
   */
  pressDown(atMs: number): void {
    const { seat } = this;
    if (this.isRunning || seat?.startsFreely) this.driver.pressDown(atMs);
    else if (seat?.gate.gated && !seat.result && !this.isCovered) this.toggleReady();
  }

  pressUp(atMs: number): void {
    if (this.seat?.startsFreely) this.driver.pressUp(atMs);
  }

  readonly toggleReady = (): void => {
    const phase = this.seat?.gate.ready ? 'idle' : 'ready';
    void this.act((code, auth) => this.client.postNetStatus(code, auth, phase));
  };

  /**
   * The recorder's own attempt is preferred. If it has none for this round, for instance after the
   * screen was opened again, a record is built from the time that the seat holds. Without a result
   * there is nothing to judge.
   */
  readonly setPenalty = (penalty: RoomPenalty): void => {
    const { seat } = this;
    if (!seat?.result) return;
    const context = this.contextOf(seat);
    const { id, ts, event, scramble } = context;
    const solve = { id, ts, event, scramble, timeMs: seat.result.t };
    const fromRoom: AttemptRecord = { context, solve: { ...solve, penalty: penalty === 'dnf' ? 'DNF' : penalty } };
    this.record(this.recorder.penalty(context, penalty) ?? fromRoom);
  };

  /**
   * The round is noted before the wait and compared after it. If round 4 was on screen and the
   * room moved to 5 meanwhile, nothing is sent, as a second advance would skip a round. A player
   * who is behind only catches up with the room.
   */
  readonly nextRound = async (force: boolean): Promise<void> => {
    if (this.seat?.isBehind) return this.session.catchUp();
    const round = this.seat?.room.round;
    // A penalty that is still on its way would find its round closed.
    await this.recording;
    if (this.seat?.room.round === round) await this.session.advance(this.client.nextNetRound, force);
  };

  changeEvent(event: RoomEvent): void {
    if (event === this.seat?.event) return;
    this.waitFor((code, auth) => this.client.postNetEvent(code, auth, event));
  }

  readonly setSyncStart = (on: boolean) => this.waitFor((code, auth) => this.client.postNetSyncStart(code, auth, on));
  readonly kick = (target: string) => this.waitFor((code, auth) => this.client.postNetKick(code, auth, target));
  readonly makeHost = (target: string) => this.waitFor((code, auth) => this.client.postNetAdmin(code, auth, target));

  /**
   * The layer closes on success alone, so a name that was refused can be corrected where it was
   * typed.
   */
  rename(identity: PlayerIdentity): void {
    const close = () => this.openLayer(undefined);
    this.waitFor((code, auth) => this.client.renameNetPlayer(code, auth, identity), close);
  }

  /** A scrambled cube arms the timer, its next turn starts it, and solving it stops it. */
  readonly cubeHandlers = {
    onGyro: (sample: Quaternion, atMs: number): void => {
      if (this.isRunning && this.surroundings().recordGyro) this.recorder.recordGyro(sample, atMs);
    },
    onMove: (move: string, atMs: number, facelets: string | undefined): void => {
      const { seat, driver } = this;
      const mayStart = seat?.startsFreely && isEvent333OrOh(seat.event);
      // While time runs, the first test settles it and each turn is recorded. Otherwise the turn
      // is offered as a start, and if the driver takes it, it becomes the first recorded move. A
      // turn that starts nothing may complete the scramble: when the facelets match it, the timer
      // is armed for the turn after.
      if (this.isRunning || (mayStart && driver.startFromCube(atMs))) this.recorder.recordMove(move, atMs);
      else if (mayStart && facelets && facelets === scrambleToFacelets(seat.scramble)) driver.armFromCube();
    },
    onSolved: (atMs: number): void => {
      // Unlike a start, this does not ask for startsFreely: a run that the room started is stopped
      // by the cube as well.
      if (this.seat && isEvent333OrOh(this.seat.event)) this.driver.stopFromCube(atMs);
    },
  };

  private get seat(): Seat | undefined {
    return this.view.getState().seat;
  }

  /**
   * True for the solve alone; an armed timer or an inspection does not count.
   */
  private get isRunning(): boolean {
    return this.driver.machine.phase === 'running';
  }

  private get isCovered(): boolean {
    return this.surroundings().inputBlocked || this.view.getState().layer !== undefined;
  }

  /**
   * An equal view is not published, so subscribers are spared. The driver is told in any case,
   * because its options also depend on the surroundings, which can change while the view does not.
   */
  private set(change: OnlineView): void {
    const next = { ...this.view.getState(), ...change };
    if (!shallow(next, this.view.getState())) this.view.setState(next);
    this.driver.inputsChanged();
  }

  /** What goes well takes the last complaint off the screen. */
  private act(call: RoomCall): Promise<boolean> {
    return this.session.execute(call, { onSuccess: () => this.set({ error: undefined }) });
  }

  /**
   * Unlike act, this marks the view busy while the request is out. Busy is cleared when the
   * request settles, so a failure frees the controls too.
   */
  private waitFor(call: RoomCall, onDone?: () => void): void {
    this.set({ busy: true, error: undefined });
    void this.session.execute(call, { onSuccess: onDone, onSettled: () => this.set({ busy: false }) });
  }

  private async enter({ name }: PlayerIdentity, ask: () => ReturnType<BattleApiClient['joinNetRoom']>): Promise<void> {
    // No token means that another entry is under way, and a second tap then asks the server for
    // nothing.
    const token = this.gate.beginExclusive();
    if (token === undefined) return;
    this.set({ busy: true, error: undefined });
    try {
      const { state, credentials } = await ask();
      // The server has seated the player, but this entry has been overtaken, so the seat is given
      // back at once.
      if (!this.gate.isCurrent(token)) return this.sayGoodbye(state.code, credentials);
      this.sitDown(state, credentials);
      // Saved after sitting down, so storage does not delay the room. If saving fails, the error
      // is shown and the player stays seated.
      await this.net.sessions.save({ code: state.code, name, ...credentials });
    } catch (error) {
      if (this.gate.isCurrent(token)) this.fail(error);
    } finally {
      if (this.gate.finish(token)) this.set({ busy: false });
    }
  }

  private sitDown(room: BattleRoomState, credentials: BattleCredentials): void {
    // The member must be set before the session is activated, since refreshSeat ignores a state
    // that arrives without one.
    this.member = { credentials, stopPolling: pollBattleRoom(this.session, this.client.getNetRoom, this.page) };
    this.session.activate(room, credentials);
  }

  /**
   * Ends all that belongs to a room, in memory only. The gate is cancelled first, so a request
   * still on its way cannot seat the player again. The view is replaced, not merged, which also
   * removes errors, layers and the busy mark.
   */
  private standUp(): void {
    this.gate.cancel();
    this.session.deactivate();
    this.member?.stopPolling();
    clearTimeout(this.countdownTick);
    this.member = this.shown = this.firedStartAt = undefined;
    this.clock = new RoomClock();
    this.recorder.reset();
    this.driver.reset();
    this.view.setState({}, true);
  }

  private forgetRoom(): void {
    this.standUp();
    this.net.sessions.clear().catch(() => {}); // one that stays is refused by the server at the next opening
  }

  private sayGoodbye(code: string, credentials: BattleCredentials): void {
    this.client.leaveNetRoom(code, credentials).catch(() => {}); // the others see the player go offline instead
  }

  private show(displayed: BattleRoomState, latest: BattleRoomState): void {
    const before = this.shown;
    // The same state can be shown again, and its time must be heard only when it is new: an old
    // now would be taken for the present.
    if (latest !== before?.latest) this.clock.hear(latest.now);
    const look = roomLook(displayed);
    // Keeping the earlier object for an equal look lets refreshSeat find the seat unchanged by
    // comparing identities.
    this.shown = { room: look === before?.look ? before.room : displayed, look, latest };
    // A later round must not inherit the time or the complaint of the one before. Nothing is reset
    // for the first state after sitting down.
    if (before && displayed.round > before.room.round) {
      this.driver.reset();
      this.set({ error: undefined });
    }
    this.refreshSeat();

    const { seat } = this;
    if (seat?.isBehind) {
      // A player who took no part in the displayed round has nothing to finish or look at there,
      // so the screen moves on by itself.
      if (!seat.isParticipant && !seat.result && !this.isRunning) this.session.catchUp();
    } else if (seat?.scramble === '') void this.session.ensure(seat.event, this.client.ensureNetScramble);
  }

  private refreshSeat(): void {
    const { member, shown, seat: before } = this;
    if (!member || !shown) return;
    const { code, round } = shown.room;
    const recorded = this.journal.result({ code, round, playerId: member.credentials.playerId });
    const seat = seatOf(shown.room, shown.latest, member.credentials, recorded);
    // shallow compares nested objects by identity, so gate and result are levelled to 0 on both
    // sides and result is then compared by its own fields. A difference in gate alone does not
    // publish a new seat.
    const isAlike = before && shallow({ ...seat, gate: 0, result: 0 }, { ...before, gate: 0, result: 0 });
    if (isAlike && shallow(seat.result, before.result)) return;

    const { layer } = this.view.getState();
    // The admin layer closes when the player is no longer host; other layers stay as they are.
    this.set({ seat, layer: layer === 'admin' && !seat.isHost ? undefined : layer });
    // A hand or a cube that is armed for another scramble, or for a start that is now the room's, must not start.
    const isDisarmed = before?.scramble !== seat.scramble || !seat.startsFreely;
    if (isDisarmed && !isAttemptInactive(this.driver.machine.phase)) this.driver.cancelArm();
    this.followStart();
  }

  /** Counts down to a scheduled start. Whoever hears of it late starts with the lateness on the clock. */
  private readonly followStart = (): void => {
    // Both refreshSeat and the timeout come through here, so the pending tick is cleared first and
    // only one countdown runs.
    clearTimeout(this.countdownTick);
    const { seat } = this;
    // A player who sits this round out, has a result or is behind follows no start.
    const startAt = seat?.isParticipant && !seat.result && !seat.isBehind ? seat.room.startAt : null;
    if (startAt === null || startAt === this.firedStartAt) {
      this.set({ countdown: undefined });
      return;
    }
    this.surroundings().uncover();
    const nowMs = this.clock.nowMs;
    if (nowMs === undefined) {
      // No server time is known yet, so the start cannot be placed; look again shortly.
      this.countdownTick = setTimeout(this.followStart, COUNTDOWN_TICK_MS);
      return;
    }
    const leftMs = startAt - nowMs;
    // With leftMs at -120 the start is 120 ms past, and the timer begins with 120 ms on it. The
    // start counts as used only if the driver accepts it or is already running; a refusal is tried
    // again at the next tick.
    if (leftMs <= 0 && (this.isRunning || this.driver.startExternal(-leftMs))) this.firedStartAt = startAt;
    else
      this.countdownTick = setTimeout(
        this.followStart,
        leftMs > 0 && leftMs < COUNTDOWN_TICK_MS ? leftMs : COUNTDOWN_TICK_MS,
      );
    // Rounded up, so 2300 ms left reads 3 and the last second reads 1. Ticks within the same
    // second change nothing in the view.
    this.set({ layer: undefined, countdown: leftMs > 0 ? Math.ceil(leftMs / 1000) : undefined });
  };

  /**
   * The id is made from room, player and round, so a later penalty is filed under the same solve.
   * ts is the moment of this call.
   */
  private contextOf({ room, credentials, event, scramble }: Seat): AttemptContext {
    const key = { code: room.code, playerId: credentials.playerId, round: room.round };
    const { sessionId } = this.surroundings();
    return { ...key, sessionId, id: netResultSolveId(key), ts: Date.now(), event, scramble };
  }

  /**
   * A new run takes the recap of the last one off the screen.
   */
  private begin(startedAtMs: number): void {
    if (this.seat) this.recorder.begin(this.contextOf(this.seat), startedAtMs, this.surroundings().device);
    this.set({ recap: undefined });
  }

  /** An inspection that is given up is taken back, or the room would wait for a player who is not solving. */
  private postStatus({ effects }: TimerTransition): void {
    // The step back to idle is sent only if the displayed room has this player as inspecting;
    // cancelling a mere hold sends nothing.
    const { seat } = this;
    const isGivenUp =
      effects.includes('arm-cancelled') && seat?.room.players[seat.credentials.playerId]?.ph === 'inspecting';
    // If one transition both ends the inspection and starts the run, solving wins.
    const began = effects.includes('run-started') ? 'solving' : effects.includes('inspection-started') && 'inspecting';
    const phase = began || (isGivenUp && 'idle');
    if (!phase || seat?.isBehind) return;
    void this.session.execute((code, auth) => this.client.postNetStatus(code, auth, phase), { quiet: true });
  }

  private complete(result: TimerResult): void {
    const finished = this.recorder.finish(result);
    if (finished) this.record(finished.record);
  }

  /**
   * The recap appears at once, without waiting for the journal. After the save the room is polled,
   * so the result comes back in its state; a failed save shows an error instead.
   */
  private record(record: AttemptRecord): void {
    this.recording = this.journal.enqueue(record, true).then(
      () => void this.session.poll(this.client.getNetRoom),
      () => this.set({ error: actionFailed }),
    );
    this.set({ recap: record });
  }
}
