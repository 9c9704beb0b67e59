/** Packets arrive in bursts; the cube's own clock keeps the spacing of the moves, for as long as it can be believed. */

const LONGEST_STEP_MS = 60_000;
const LONGEST_DELAY_MS = 2000;

export class DeviceMoveClock {
  private anchorDevice: number | undefined;
  private anchorLocal = 0;
  private prevDevice = 0;

  get anchored(): boolean {
    return this.anchorDevice !== undefined;
  }

  reset(): void {
    this.anchorDevice = undefined;
  }

  /** The local time of a move that has arrived just now. */
  stamp(deviceTimestamp: number | undefined, localNow: number): number {
    if (deviceTimestamp === undefined || !Number.isFinite(deviceTimestamp)) {
      this.reset();
      return localNow;
    }
    const step = deviceTimestamp - this.prevDevice;
    this.prevDevice = deviceTimestamp;
    if (this.anchored && step >= 0 && step <= LONGEST_STEP_MS) {
      const projected = this.anchorLocal + (deviceTimestamp - this.anchorDevice!);
      // No turn lies ahead: if one seems to, the packet that set the clock came late.
      if (projected <= localNow && localNow - projected <= LONGEST_DELAY_MS) return projected;
    }
    this.anchorDevice = deviceTimestamp;
    this.anchorLocal = localNow;
    return localNow;
  }
}
