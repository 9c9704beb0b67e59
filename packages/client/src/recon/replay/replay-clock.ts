/**
 * Where a replay stands: the solve's own time, and the number of moves made by then.
 *
 * The time changes with every frame and is told to listeners that draw it themselves. The state changes once a move.
 */
import { createStore } from 'zustand/vanilla';
import { clamp } from '../../base/value-checks.ts';
import type { MoveRecord } from '../../records/timer-records.ts';

export interface ReplayState {
  /** The number of moves made. */
  readonly position: number;
  readonly playing: boolean;
  readonly speed: number;
  /** The position was jumped to, and is shown without its move. */
  readonly jumped: boolean;
}

export const timeOfPosition = (moves: readonly MoveRecord[], position: number): number =>
  moves[Math.min(position, moves.length) - 1]?.ts ?? 0;

export const positionAtTime = (moves: readonly MoveRecord[], ms: number): number =>
  moves.findLastIndex(({ ts }) => ts <= ms) + 1;

export class ReplayClock {
  readonly state = createStore<ReplayState>(() => ({ position: 0, playing: false, speed: 1, jumped: true }));
  readonly time = createStore(() => 0);
  private readonly lastMs: number;

  constructor(private readonly moves: readonly MoveRecord[]) {
    this.lastMs = timeOfPosition(moves, moves.length);
  }

  readonly seek = (position: number, ms?: number): void => this.stopAt(position, true, ms);

  readonly playFrom = (position: number, ms?: number): void => {
    this.seek(position, ms);
    this.state.setState({ playing: position < this.moves.length });
  };

  step(delta: 1 | -1): void {
    this.stopAt(this.state.getState().position + delta, false);
  }

  togglePlay(): void {
    const { position, playing } = this.state.getState();
    if (position >= this.moves.length) this.playFrom(0);
    else this.state.setState({ playing: !playing });
  }

  /** This much time has passed on the wall. */
  advance(elapsedMs: number): void {
    const { position: before, playing, speed } = this.state.getState();
    if (!playing) return;
    const ms = Math.min(this.time.getState() + elapsedMs * speed, this.lastMs);
    const position = positionAtTime(this.moves, ms);
    this.time.setState(ms);
    if (position !== before) this.state.setState({ position, jumped: false });
    if (ms >= this.lastMs) this.state.setState({ playing: false });
  }

  private stopAt(wanted: number, jumped: boolean, ms?: number): void {
    const position = clamp(wanted, 0, this.moves.length);
    this.state.setState({ position, playing: false, jumped });
    this.time.setState(clamp(ms ?? timeOfPosition(this.moves, position), 0, this.lastMs));
  }
}
