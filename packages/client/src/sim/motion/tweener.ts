/**
 * Eased values, and the one scheduler that moves them for every puzzle. Time is counted in frames of a sixtieth of a
 * second, whatever the display's rate. With nothing to move, the scheduler asks for no frames.
 */

/** How long one move takes unless its caller says otherwise. */
export const turnTiming = { frames: 30 };

export const msToFrames = (ms: number): number => (Number.isFinite(ms) && ms > 0 ? (ms * 60) / 1000 : 0);

/** Longer turns take longer, but never twice as long. */
export const turnFrames = (quarters: number): number => turnTiming.frames * (2 - 2 / (quarters + 1));

/** Receives each value; true ends the tween. */
export type TweenCallback = (value: number) => boolean;

export class Tween {
  /** Frames gone by. */
  value = 0;

  constructor(
    readonly begin: number,
    readonly end: number,
    readonly duration: number,
    readonly callback: TweenCallback,
  ) {}

  update(frames = 1): boolean {
    if (!Number.isFinite(frames) || frames <= 0) return false;
    this.value += frames;
    const progress = this.value < this.duration ? this.value / this.duration : 1;
    const eased = 1 - (progress - 1) ** 2;
    return this.callback(eased === 1 ? this.end : this.begin + (this.end - this.begin) * eased);
  }

  finish(): void {
    this.callback(this.end);
  }
}

export class Tweener {
  paused = false;
  private readonly tweens = new Set<Tween>();
  /** Nothing while the loop sleeps. */
  private lastFrameMs: number | undefined;

  get length(): number {
    return this.tweens.size;
  }

  tween(begin: number, end: number, duration: number, callback: TweenCallback): Tween {
    const tween = new Tween(begin, end, duration, callback);
    this.tweens.add(tween);
    if (this.lastFrameMs === undefined && typeof requestAnimationFrame === 'function') {
      this.lastFrameMs = performance.now();
      requestAnimationFrame(this.loop);
    }
    return tween;
  }

  /** Tweens that start on the way wait for the next call. */
  update(frames = 1): boolean {
    if (this.tweens.size === 0) return false;
    for (const tween of [...this.tweens]) {
      if (this.tweens.has(tween) && tween.update(frames)) this.tweens.delete(tween);
    }
    return true;
  }

  /** One tween, or all that run now. */
  finish(only?: Tween): void {
    for (const tween of only ? [only] : [...this.tweens]) {
      if (this.tweens.delete(tween)) tween.finish();
    }
  }

  cancel(tween: Tween): void {
    this.tweens.delete(tween);
  }

  private readonly loop = (nowMs: number): void => {
    const frames = msToFrames(nowMs - (this.lastFrameMs ?? nowMs));
    this.lastFrameMs = this.tweens.size > 0 ? nowMs : undefined;
    if (this.lastFrameMs === undefined) return;
    requestAnimationFrame(this.loop);
    if (!this.paused) this.update(frames);
  };
}

export const sharedTweener = new Tweener();

/** Asks for something that a running animation may hold, landing all animations between the tries. */
export function insist(attempt: () => boolean): boolean {
  for (let retries = 0; !attempt(); retries++) {
    if (retries === 8) return false;
    sharedTweener.finish();
  }
  return true;
}
