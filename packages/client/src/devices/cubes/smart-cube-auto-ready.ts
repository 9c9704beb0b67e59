/** Arms the timer when the cube has come to rest, or has been flicked twice. */
import { autoReadyFlickMoves, autoReadyStillMs } from '../auto-ready-rules.ts';

export type AutoReadyMode = 'still' | 'double-flick';

export class SmartCubeAutoReady {
  private mode: AutoReadyMode | undefined;
  private fired = false;
  private lastMoves: string[] = [];
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly onReady: () => void) {}

  /** No mode switches it off. Each change starts afresh and allows one more call. */
  setMode(mode: AutoReadyMode | undefined): void {
    if (mode === this.mode) return;
    clearTimeout(this.timer);
    this.mode = mode;
    this.fired = false;
    this.lastMoves = [];
  }

  move(token: string): void {
    if (!this.mode || this.fired) return;
    if (this.mode === 'still') {
      clearTimeout(this.timer);
      this.timer = setTimeout(() => this.fire(), autoReadyStillMs);
      return;
    }
    this.lastMoves = [...this.lastMoves, token].slice(-autoReadyFlickMoves.length);
    if (autoReadyFlickMoves.every((move, index) => move === this.lastMoves[index])) this.fire();
  }

  private fire(): void {
    this.fired = true;
    try {
      this.onReady();
    } catch (error) {
      console.error('[auto-ready] onReady threw', error);
    }
  }
}
