/** The round in which some have finished and some have not, kept so that a reload costs nobody a time. */
import { asRecord } from '../../base/value-checks.ts';
import { createIdleTimerState } from '../../timer/timer-machine.ts';
import { finishedAttempts, validateLocalBattleSolve } from './battle-rounds.ts';
import { battlePlayerIds, createLocalBattleState, isRoundComplete, type LocalBattleState } from './battle-state.ts';
import { type BattleStorage, parseStored } from './battle-storage.ts';

export interface OpenRound {
  readonly ts: number;
  readonly battle: LocalBattleState;
}

/** One for each number of players, so that choosing the wrong number first does no harm. */
const keyFor = (playerCount: number) => `tavrinel_local_battle_open_round_v1_${playerCount}`;

/** Forgets it when nobody or everybody has a result. */
export function saveOpenRound(storage: BattleStorage, id: string, { ts, battle }: OpenRound): void {
  const attempts = finishedAttempts(battle, id, ts);
  if (attempts.length === 0 || isRoundComplete(battle)) storage.removeItem(keyFor(battle.playerCount));
  else storage.setItem(keyFor(battle.playerCount), JSON.stringify({ attempts }));
}

export function loadOpenRound(storage: BattleStorage, playerCount: number): OpenRound | undefined {
  const { attempts } = asRecord(parseStored(storage.getItem(keyFor(playerCount))));
  if (!Array.isArray(attempts)) return undefined;
  const solves = battlePlayerIds(playerCount).map((playerId) =>
    validateLocalBattleSolve(attempts.map(asRecord).find((attempt) => attempt.playerId === playerId)?.solve),
  );
  const first = solves.find(Boolean);
  if (!first || solves.every(Boolean)) return undefined;

  const { event, scramble, scrambleSource, ts } = first;
  const players = createLocalBattleState(playerCount, event).players.map((fresh) => {
    const player = { ...fresh, scramble, scrambleSource };
    const solve = solves[player.id];
    if (!solve) return player;
    const { timeMs, inspectionMs = 0, penalty } = solve;
    return {
      ...player,
      penalty: penalty === 'ok' || penalty === '+2' ? penalty : 'dnf',
      result: { timeMs, inspectionMs, autoPenalty: 'ok' },
      resultScramble: scramble,
      resultScrambleSource: scrambleSource,
      timer: { ...createIdleTimerState(), phase: 'stopped', lastMs: timeMs },
    } as const;
  });
  return { ts, battle: { playerCount, players } };
}
