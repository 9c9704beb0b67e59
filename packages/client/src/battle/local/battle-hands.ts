/**
 * Whose finger or key is down.
 *
 * A hand is several fingers: the first to land presses and the last to leave releases. After a stop that player's
 * pad rests until the hand is gone and a moment has passed, or a finger that bounces would wipe the round's times
 * off the screen, or land on a penalty.
 */
import { createStore } from 'zustand/vanilla';
import { REST_MS } from '../../timer/stop-guard.ts';
import type { LocalBattle } from './local-battle.ts';

/** A pointer's id, or a key's place on the keyboard. */
type Finger = number | string;

export class BattleHands {
  /** The players who have just stopped, for the screen alone: on a busy page it rests longer than the pads. */
  readonly resting = createStore<readonly number[]>(() => []);
  private readonly owners = new Map<Finger, number>();
  private readonly rests = new Map<number, ReturnType<typeof setTimeout>>();
  /** When the hand that stopped was gone, by player: infinite while it is down. */
  private readonly goneAtMs = new Map<number, number>();

  constructor(private readonly battle: LocalBattle) {}

  isRunning(playerId: number): boolean {
    return this.battle.view.getState().battle.players[playerId]?.timer.phase === 'running';
  }

  isOfStop(playerId: number, atMs: number): boolean {
    return atMs < (this.goneAtMs.get(playerId) ?? Number.NEGATIVE_INFINITY) + REST_MS;
  }

  down(finger: Finger, playerId: number, nowMs: number): void {
    this.owners.set(finger, playerId);
    if (this.isOfStop(playerId, nowMs)) {
      this.rest(playerId);
      return;
    }
    const wasRunning = this.isRunning(playerId);
    if (!wasRunning && this.fingersOf(playerId) > 1) return;
    const isAccepted = this.battle.act(playerId, { type: 'press-down', nowMs });
    if (wasRunning && isAccepted) this.rest(playerId);
  }

  /** Whether it was a player's. A press that is taken back starts nothing. */
  up(finger: Finger, nowMs: number, isTakenBack = false): boolean {
    const playerId = this.owners.get(finger);
    if (playerId === undefined) return false;
    this.owners.delete(finger);
    if (this.fingersOf(playerId) > 0) return true;
    if (this.goneAtMs.get(playerId) === Number.POSITIVE_INFINITY) {
      // Counted from now: a tap that was heard late has its click still to come.
      const wake = () => this.resting.setState((ids) => ids.filter((id) => id !== playerId), true);
      this.rests.set(playerId, setTimeout(wake, REST_MS));
      this.goneAtMs.set(playerId, nowMs);
    } else this.battle.act(playerId, isTakenBack ? { type: 'cancel-press' } : { type: 'press-up', nowMs });
    return true;
  }

  /** For when releases may go unheard. */
  cancelAll(): void {
    for (const finger of [...this.owners.keys()]) this.up(finger, performance.now(), true);
  }

  private rest(playerId: number): void {
    clearTimeout(this.rests.get(playerId));
    this.goneAtMs.set(playerId, Number.POSITIVE_INFINITY);
    this.resting.setState((ids) => (ids.includes(playerId) ? ids : [...ids, playerId]), true);
  }

  private fingersOf(playerId: number): number {
    return [...this.owners.values()].filter((owner) => owner === playerId).length;
  }
}
