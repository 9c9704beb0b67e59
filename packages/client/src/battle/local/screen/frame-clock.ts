/** One animation frame for all the readouts of a screen, and none while no time counts. */
export class FrameClock {
  private readonly listeners = new Set<() => void>();
  private frame: number | undefined;
  private frameMs: number | undefined;

  /** Within a frame every readout gets the same reading, so runs that began together show the same time. */
  get nowMs(): number {
    return this.frameMs ?? performance.now();
  }

  subscribeFrame = (listener: () => void): (() => void) => {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  };

  run(): () => void {
    const tick = () => {
      this.frame = requestAnimationFrame(tick);
      this.frameMs = performance.now();
      for (const listener of this.listeners) listener();
      this.frameMs = undefined;
    };
    this.frame = requestAnimationFrame(tick);
    return () => cancelAnimationFrame(this.frame ?? 0);
  }
}
