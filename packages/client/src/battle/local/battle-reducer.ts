/**
 * The rules of a local battle: a pure function over a timer machine for each player.
 *
 * A scramble's answer names the revision of its request, so one that comes late matches nobody.
 */
import { isBounceOfStart } from '../../base/timer-phase.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import type { ScrambleSourceSnapshot } from '../../records/timer-records.ts';
import {
  createIdleTimerState,
  type TimerEffect,
  type TimerMachineEvent,
  timerReducer,
} from '../../timer/timer-machine.ts';
import {
  activeBattlePlayers,
  type BattlePenalty,
  battleWinners,
  clampPlayerCount,
  isBattleBusy,
  isBattleEvent,
  isPlayerTiming,
  isRoundComplete,
  type LocalBattlePlayer,
  type LocalBattleState,
  nextScrambleRevision,
} from './battle-state.ts';

/**
 * Goes out in a request-scramble effect and has to come back the same in the answer: a player
 * takes a scramble only where both fields match.
 */
interface Request {
  event: TimerEventId;
  revision: number;
}

export type LocalBattleEvent =
  | { type: 'set-event'; event: TimerEventId }
  | { type: 'set-player-count'; playerCount: number }
  | { type: 'request-next-scramble'; event: TimerEventId; preserveResults?: boolean }
  | ({ type: 'scramble-ready'; scramble: string; source?: ScrambleSourceSnapshot | undefined } & Request)
  | ({ type: 'scramble-failed' } & Request)
  | { type: 'player-timer'; playerId: number; action: TimerMachineEvent }
  | { type: 'set-penalty'; playerId: number; penalty: BattlePenalty }
  | { type: 'reset-round' };

export type LocalBattleEffect =
  | { type: 'round-reset' }
  | ({ type: 'request-scramble' } & Request)
  | { type: 'round-complete'; winners: number[] }
  | { type: 'player-timer'; playerId: number; effect: TimerEffect };

export interface LocalBattleConfig {
  inspectionSec: number;
  syncStart: boolean;
  /** Instead of the usual limit for a finger that bounces after the start. */
  minSolveMs?: number;
}

export interface LocalBattleTransition {
  state: LocalBattleState;
  effects: LocalBattleEffect[];
  accepted: boolean;
}

/**
 * A refusal hands back the very same state object and no effects.
 */
const refused = (state: LocalBattleState): LocalBattleTransition => ({ state, effects: [], accepted: false });

const accepted = (state: LocalBattleState, effects: LocalBattleEffect[] = []) => ({ state, effects, accepted: true });

const withPlayers = (state: LocalBattleState, change: (player: LocalBattlePlayer) => LocalBattlePlayer) => ({
  ...state,
  players: state.players.map(change),
});

const withPlayer = (state: LocalBattleState, changed: LocalBattlePlayer) =>
  withPlayers(state, (player) => (player.id === changed.id ? changed : player));

/**
 * Keeps the id, event and scramble, so the same scramble can still be solved. The last time is
 * dropped unless the caller passes it on, as resetRound does.
 */
export const cleared = (player: LocalBattlePlayer, lastMs: number | null = null): LocalBattlePlayer => ({
  ...player,
  result: null,
  resultScramble: undefined,
  resultScrambleSource: undefined,
  penalty: 'ok',
  timer: { ...createIdleTimerState(), lastMs },
});

/**
 * The empty scramble also locks the timer, since isRefusedFor turns down every action without one.
 * The new revision makes answers to earlier requests match nobody.
 */
const waiting = (player: LocalBattlePlayer, scrambleRevision: number): LocalBattlePlayer => ({
  ...player,
  scramble: '',
  scrambleSource: undefined,
  scrambleRevision,
});

/**
 * Runs after a solve and again after a changed penalty, so one round can be announced more than
 * once, each time with its winners worked out afresh.
 */
const roundCompleteEffects = (state: LocalBattleState): LocalBattleEffect[] =>
  isRoundComplete(state) ? [{ type: 'round-complete', winners: battleWinners(state) }] : [];

const timerEffects = (playerId: number, effects: readonly TimerEffect[]): LocalBattleEffect[] =>
  effects.map((effect) => ({ type: 'player-timer', playerId, effect }));

/** Those who start together. Whoever finished before that was switched on is not waited for. */
const starters = (state: LocalBattleState) => activeBattlePlayers(state).filter(({ result }) => !result);

/**
 * True for either phase when no starters are left, because every() holds on an empty list.
 */
const areAll = (state: LocalBattleState, phase: 'holding' | 'ready'): boolean =>
  starters(state).every(({ timer }) => timer.phase === phase);

function setEvent(state: LocalBattleState, event: TimerEventId): LocalBattleTransition {
  if (isBattleBusy(state) || !isBattleEvent(event)) return refused(state);
  const revision = nextScrambleRevision(state.players);
  // Players who sit out change as well, so whoever joins later has the same event and waits for,
  // or holds, the same scramble.
  const next = withPlayers(state, (player) => waiting({ ...cleared(player), event }, revision));
  return accepted(next, [{ type: 'round-reset' }, { type: 'request-scramble', event, revision }]);
}

function setPlayerCount(state: LocalBattleState, playerCount: number): LocalBattleTransition {
  if (isBattleBusy(state) || playerCount === state.playerCount) return refused(state);
  const requests: Request[] = [];
  const next = withPlayers({ ...state, playerCount }, (player) => {
    // Only the ids from the old count up to the new one go past this line: from 2 to 4 these are 2
    // and 3. The others keep their scrambles.
    if (player.id < state.playerCount || player.id >= playerCount) return cleared(player);
    // A newcomer copies the scramble and revision of somebody who already plays the event. If that
    // player is still waiting, one answer serves both.
    const peer = activeBattlePlayers(state).find(({ event }) => event === player.event);
    if (peer) return { ...cleared(peer), id: player.id };
    let request = requests.find(({ event }) => event === player.event);
    if (!request) {
      // The state does not change inside this loop, so the offset keeps revisions apart: with 5 as
      // the highest, the first event asks with 6 and the second with 7. Newcomers with the same
      // event share a request.
      request = { event: player.event, revision: nextScrambleRevision(state.players) + requests.length };
      requests.push(request);
    }
    return waiting(cleared(player), request.revision);
  });
  return accepted(
    next,
    requests.map((request) => ({ type: 'request-scramble', ...request })),
  );
}

function requestNext(state: LocalBattleState, event: TimerEventId, preserveResults = false): LocalBattleTransition {
  const plays = (player: LocalBattlePlayer) => player.id < state.playerCount && player.event === event;
  if (isBattleBusy(state) || !state.players.some(plays)) return refused(state);
  const revision = nextScrambleRevision(state.players);
  const next = withPlayers(state, (player) => {
    // Without preserveResults everybody's result goes, including players of other events, who keep
    // their scrambles. With it the finished results stay on show while the next scramble is
    // fetched.
    const kept = preserveResults ? player : cleared(player);
    return plays(player) ? waiting(kept, revision) : kept;
  });
  return accepted(next, [{ type: 'request-scramble', event, revision }]);
}

function answer(state: LocalBattleState, request: Request, scramble: string, scrambleSource?: ScrambleSourceSnapshot) {
  const askers = state.players.filter(
    ({ event, scrambleRevision }) => event === request.event && scrambleRevision === request.revision,
  );
  // A scramble is not swapped under an attempt that is under way. One asker who is timing is
  // enough to refuse the answer for all of them.
  if (askers.length === 0 || askers.some(isPlayerTiming)) return refused(state);
  return accepted(
    withPlayers(state, (player) => (askers.includes(player) ? { ...player, scramble, scrambleSource } : player)),
  );
}

function resetRound(state: LocalBattleState): LocalBattleTransition {
  if (isBattleBusy(state)) return refused(state);
  const next = withPlayers(state, (player) => cleared(player, player.timer.lastMs));
  return accepted(next, [{ type: 'round-reset' }]);
}

function isRefusedFor(player: LocalBattlePlayer, action: TimerMachineEvent, minSolveMs?: number): boolean {
  const { phase, startedAtMs } = player.timer;
  // A player who has finished waits for the rest of the round. The press that opens the next round
  // is dealt with in playerTimer before this check.
  if (player.result || !player.scramble) return true;
  if (action.type === 'arm-from-cube') return phase === 'running' || phase === 'holding' || phase === 'ready';
  if (phase !== 'running' || startedAtMs === null) return false;
  if (action.type === 'press-down') return isBounceOfStart(startedAtMs, action.nowMs, minSolveMs);
  if (action.type !== 'stop-from-cube') return false;
  // The earlier of the two times counts, so a report that arrives late cannot pass for a real
  // stop. With a start at 1000, atMs 1050 and nowMs 1400, the stop is judged at 1050.
  return isBounceOfStart(startedAtMs, Math.min(action.nowMs, action.atMs ?? action.nowMs), minSolveMs);
}

/** Everybody gets ready, starts or is cancelled in one step. Nothing where the action concerns the actor alone. */
function together(
  state: LocalBattleState,
  actor: LocalBattlePlayer,
  action: TimerMachineEvent,
  config: LocalBattleConfig,
): LocalBattleTransition | undefined {
  const { type } = action;
  // Refused rather than undefined: on undefined the caller would go on to alone and let this one
  // player get ready without the others.
  if (type === 'hold-ready' && !areAll(state, 'holding')) return refused(state);
  if (type === 'start-from-cube' && !areAll(state, 'ready')) return refused(state);
  // A release is a start only when every starter is ready. Then the first finger to lift starts
  // them all with the same action and the same time.
  const isGo = type === 'hold-ready' || type === 'start-from-cube' || (type === 'press-up' && areAll(state, 'ready'));
  const isForAll = isGo || type === 'cancel-press' || type === 'cancel-arm';
  // A release during the hold is handled here too, although it moves the actor's timer alone,
  // because the common hold has to be called off for everybody.
  if (!isForAll && !(type === 'press-up' && actor.timer.phase === 'holding')) return undefined;

  const effects: LocalBattleEffect[] = [];
  const next = withPlayers(state, (player) => {
    if (player.id >= state.playerCount || player.result || player.timer.phase === 'running') return player;
    // The others stay in the holding phase with their pending hold cancelled. When the actor
    // presses again, alone finds everybody holding and lets a new hold begin.
    effects.push(...timerEffects(player.id, ['hold-cancelled']));
    if (!isForAll && player !== actor) return player;
    const step = timerReducer(player.timer, action, config);
    effects.push(...timerEffects(player.id, step.effects));
    return { ...player, timer: step.state };
  });
  return accepted(next, effects);
}

function alone(
  state: LocalBattleState,
  player: LocalBattlePlayer,
  action: TimerMachineEvent,
  config: LocalBattleConfig,
) {
  // With a common start a cube may not arm its player at once. It counts as a press, so its player
  // holds and waits like those who use a finger.
  const isHold = config.syncStart && action.type === 'arm-from-cube';
  const step = timerReducer(player.timer, isHold ? { type: 'press-down', nowMs: action.nowMs } : action, config);
  // A step that changes nothing is reported as refused as well, so a caller can rely on the
  // accepted flag to tell whether a press had an effect.
  if (step.accepted === false || (step.state === player.timer && step.effects.length === 0)) return refused(state);
  const { solve } = step;
  const next = withPlayer(state, {
    ...player,
    timer: step.state,
    ...(solve && {
      result: solve,
      resultScramble: player.scramble,
      resultScrambleSource: player.scrambleSource,
      penalty: solve.autoPenalty === 'DNF' ? 'dnf' : solve.autoPenalty,
    }),
  });
  // Looks at the state after this step. Of two players, the first to press has hold-started
  // withheld; the second completes the set and its hold-started goes out, one hold for both.
  const waitsForOthers = config.syncStart && !areAll(next, 'holding');
  const effects = step.effects.filter((effect) => effect !== 'hold-started' || !waitsForOthers);
  return accepted(next, [...timerEffects(player.id, effects), ...roundCompleteEffects(next)]);
}

function playerTimer(
  state: LocalBattleState,
  playerId: number,
  action: TimerMachineEvent,
  config: LocalBattleConfig,
): LocalBattleTransition {
  const players = activeBattlePlayers(state);
  const player = players[playerId];
  if (!player) return refused(state);
  if (isRoundComplete(state) && (action.type === 'press-down' || action.type === 'arm-from-cube')) {
    // A new round waits until every active player has a scramble, otherwise the old results would
    // vanish for a round that not everybody can start.
    if (players.some(({ scramble }) => !scramble)) return refused(state);
    const reset = resetRound(state);
    // The results are cleared by now, so this second call passes the branch and treats the press
    // as an ordinary one.
    const first = playerTimer(reset.state, playerId, action, config);
    // The reset stands even if the press itself is then refused.
    return accepted(first.state, [...reset.effects, ...first.effects]);
  }
  if (isRefusedFor(player, action, config.minSolveMs)) return refused(state);
  // A refusal from together is an object and so ends the matter here; alone runs only where
  // together gave undefined or the common start is off.
  return (config.syncStart && together(state, player, action, config)) || alone(state, player, action, config);
}

export function localBattleReducer(
  state: LocalBattleState,
  input: LocalBattleEvent,
  config: LocalBattleConfig,
): LocalBattleTransition {
  switch (input.type) {
    case 'set-event':
      return setEvent(state, input.event);
    case 'set-player-count':
      // Clamped first, so that a request for 7 while four play compares equal to the present count
      // and is refused as no change.
      return setPlayerCount(state, clampPlayerCount(input.playerCount));
    case 'request-next-scramble':
      return requestNext(state, input.event, input.preserveResults);
    case 'scramble-ready':
      return answer(state, input, input.scramble, input.source);
    case 'scramble-failed':
      // A failure is matched like any answer and leaves the scramble empty, so the player stays
      // locked until another request succeeds.
      return answer(state, input, '');
    case 'player-timer':
      return playerTimer(state, input.playerId, input.action, config);
    case 'set-penalty': {
      const player = activeBattlePlayers(state)[input.playerId];
      if (!player?.result) return refused(state);
      const next = withPlayer(state, { ...player, penalty: input.penalty });
      // A penalty can change who wins, so a complete round is announced again with the new
      // winners.
      return accepted(next, roundCompleteEffects(next));
    }
    case 'reset-round':
      return resetRound(state);
  }
}
