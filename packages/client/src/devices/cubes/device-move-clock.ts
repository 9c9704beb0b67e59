/** Packets arrive in bursts; the cube's own clock keeps the spacing of the moves, for as long as it can be believed. */

const LONGEST_STEP_MS = 60_000;
const LONGEST_DELAY_MS = 2000;
/** More than the usual delays and the drift of a solve, whose moves would lose their spacing at each of them. */
const LONGEST_LEAD_MS = 250;

export class DeviceMoveClock {
  private anchorDevice: number | undefined;
  private anchorLocal = 0;
  private prevDevice = 0;
  private prevLocal = 0;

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
    const projected = this.anchorLocal + (deviceTimestamp - (this.anchorDevice ?? Number.NaN));
    // No turn lies ahead: if one seems to by far, the packet that set the clock came late.
    const isBelieved = projected - localNow <= LONGEST_LEAD_MS && localNow - projected <= LONGEST_DELAY_MS;
    if (!isBelieved || step < 0 || step > LONGEST_STEP_MS) {
      this.anchorDevice = deviceTimestamp;
      this.anchorLocal = Math.max(localNow, this.prevLocal); // no turn comes before the one before it
    }
    this.prevLocal = this.anchorLocal + (deviceTimestamp - this.anchorDevice!);
    return this.prevLocal;
  }
}
