/** Arms the timer when the cube has come to rest, or has been flicked twice. */
import { autoReadyFlickMoves, autoReadyStillMs } from '../auto-ready-rules.ts';

export type CubeAutoReadyMode = 'still' | 'double-flick';

export class SmartCubeAutoReady {
  private mode: CubeAutoReadyMode | undefined;
  private fired = false;
  private movesInMode = 0;
  /** These two are kept in every mode. */
  private lastMoves: string[] = [];
  private movedAtMs = Number.NEGATIVE_INFINITY;
  private timer: ReturnType<typeof setTimeout> | undefined;

  /** `onReady` says whether that armed the timer. */
  constructor(private readonly onReady: () => boolean) {}

  /** No mode switches it off. Each change starts afresh and allows the timer to be armed once more. */
  setMode(mode: CubeAutoReadyMode | undefined): void {
    if (mode === this.mode) return;
    clearTimeout(this.timer);
    this.mode = mode;
    this.fired = false;
    this.movesInMode = 0;
  }

  move(token: string, atMs: number): void {
    this.lastMoves = [...this.lastMoves, token].slice(-autoReadyFlickMoves.length);
    this.movedAtMs = atMs;
    if (!this.mode || this.fired) return;
    this.movesInMode++;
    if (this.mode === 'still') {
      clearTimeout(this.timer);
      this.timer = setTimeout(() => this.fire(), autoReadyStillMs);
    } else if (this.movesInMode >= autoReadyFlickMoves.length && this.isFlicked) this.fire();
  }

  /** Whether the cube had asked for the timer before a turn at this moment, even if it was switched off meanwhile. */
  hadAsked(mode: CubeAutoReadyMode, atMs: number): boolean {
    return mode === 'still' ? atMs - this.movedAtMs >= autoReadyStillMs : this.isFlicked;
  }

  private get isFlicked(): boolean {
    return autoReadyFlickMoves.every((move, index) => move === this.lastMoves[index]);
  }

  private fire(): void {
    try {
      this.fired = this.onReady();
    } catch (error) {
      console.error('[auto-ready] onReady threw', error);
    }
  }
}
