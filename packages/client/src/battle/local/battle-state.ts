/** Two to four players on one device: what each of them holds in a round, and who wins it. */

import { isAttemptInactive } from '../../base/timer-phase.ts';
import { clamp } from '../../base/value-checks.ts';
import { isEvent333, type TimerEventId } from '../../catalogue/timer-events.ts';
import { effectiveTimeMs, type Penalty, type ScrambleSourceSnapshot } from '../../records/timer-records.ts';
import { createIdleTimerState } from '../../timer/timer-machine.ts';
import type { TimedPlayer } from '../../timer/timer-readout.ts';

export type BattlePenalty = TimedPlayer['penalty'];

export interface LocalBattlePlayer extends TimedPlayer {
  id: number;
  event: TimerEventId;
  /** Empty while none is known. */
  scramble: string;
  /** Names the request whose scramble the player holds or waits for. */
  scrambleRevision: number;
  scrambleSource?: ScrambleSourceSnapshot | undefined;
  /** What was solved: the next scramble arrives while the result still shows. */
  resultScramble?: string | undefined;
  resultScrambleSource?: ScrambleSourceSnapshot | undefined;
}

export interface LocalBattleState {
  readonly playerCount: number;
  /** Always four, each at the place of its id; the first `playerCount` take part. */
  readonly players: readonly LocalBattlePlayer[];
}

export const MAX_PLAYERS = 4;

export const clampPlayerCount = (count: number): number =>
  Number.isFinite(count) ? clamp(Math.trunc(count), 2, MAX_PLAYERS) : 2;

export const battlePlayerIds = (count: number): number[] => [...Array(clampPlayerCount(count)).keys()];

/** In the order in which a local battle offers them. */
export const BATTLE_EVENT_IDS: readonly TimerEventId[] = Object.freeze([
  ...(['222', '333', '444', '555', '666', '777', '333oh', '333bld', '444bld', '555bld', '333mbld'] as const),
  ...(['clock', 'mega', 'pyra', 'skewb', 'sq1', 'fto', 'kilominx'] as const),
]);

export const isBattleEvent = (event: unknown): event is TimerEventId => BATTLE_EVENT_IDS.some((id) => id === event);

const createLocalBattlePlayer = (id: number, event: TimerEventId): LocalBattlePlayer => ({
  id,
  event,
  penalty: 'ok',
  result: null,
  scramble: '',
  scrambleRevision: 0,
  timer: createIdleTimerState(),
});

export const createLocalBattleState = (playerCount = 2, event: unknown = '333'): LocalBattleState => ({
  playerCount: clampPlayerCount(playerCount),
  players: battlePlayerIds(MAX_PLAYERS).map((id) => createLocalBattlePlayer(id, isBattleEvent(event) ? event : '333')),
});

export const activeBattlePlayers = ({ players, playerCount }: LocalBattleState) => players.slice(0, playerCount);

export const isPlayerTiming = ({ timer }: LocalBattlePlayer): boolean => !isAttemptInactive(timer.phase);

export const isBattleBusy = (state: LocalBattleState): boolean => activeBattlePlayers(state).some(isPlayerTiming);

export const isRoundComplete = (state: LocalBattleState): boolean =>
  activeBattlePlayers(state).every(({ result }) => result !== null);

export const nextScrambleRevision = (players: readonly LocalBattlePlayer[]): number =>
  Math.max(0, ...players.map(({ scrambleRevision }) => scrambleRevision)) + 1;

export const storedPenalty = (penalty: BattlePenalty): Penalty => (penalty === 'dnf' ? 'DNF' : penalty);

/** Ties give several winners; where nobody finished there is none. */
export function lowestTimeIndices(results: readonly { timeMs: number; penalty: Penalty }[]): number[] {
  const times = results.map(effectiveTimeMs);
  const lowest = Math.min(...times);
  return Number.isFinite(lowest) ? [...times.keys()].filter((index) => times[index] === lowest) : [];
}

/** None until everybody has a result. */
export function battleWinners(state: LocalBattleState): number[] {
  const results = activeBattlePlayers(state).flatMap(({ result, penalty }) =>
    result ? { timeMs: result.timeMs, penalty: storedPenalty(penalty) } : [],
  );
  return results.length === state.playerCount ? lowestTimeIndices(results) : [];
}

/** A scramble stays in view for as long as somebody has still to start on it. */
export function isSharedScrambleHidden(group: readonly LocalBattlePlayer[]): boolean {
  const runs = ({ timer }: LocalBattlePlayer) => timer.phase === 'running';
  return group.some(runs) && group.every((player) => runs(player) || player.result);
}

/** Whose turn it is with the one smart cube; the holder is asked last. */
export function nextSharedCubeHolder(state: LocalBattleState, holder: number): number | undefined {
  const players = activeBattlePlayers(state);
  const inTurn = [...players.slice(holder + 1), ...players.slice(0, holder + 1)];
  return inTurn.find(({ event, result }) => isEvent333(event) && !result)?.id;
}
