/** Packets arrive in bursts; the cube's own clock keeps the spacing of the moves, for as long as it can be believed. */

const LONGEST_STEP_MS = 60_000;
const LONGEST_DELAY_MS = 2000;

export class DeviceMoveClock {
  private prevDevice: number | undefined;
  private prevLocal = 0;

  get anchored(): boolean {
    return this.prevDevice !== undefined;
  }

  reset(): void {
    this.prevDevice = undefined;
  }

  /** The local time of a move that has arrived just now. */
  stamp(deviceTimestamp: number | undefined, localNow: number): number {
    if (deviceTimestamp === undefined || !Number.isFinite(deviceTimestamp)) {
      this.reset();
      return localNow;
    }
    const step = deviceTimestamp - (this.prevDevice ?? Number.NaN);
    const projected = this.prevLocal + step;
    const isBelieved = step >= 0 && step <= LONGEST_STEP_MS && localNow - projected <= LONGEST_DELAY_MS;
    this.prevDevice = deviceTimestamp;
    // No turn lies ahead: if one seems to, the packet that set the clock came late. Nor does one precede the last.
    this.prevLocal = Math.max(this.prevLocal, isBelieved ? Math.min(projected, localNow) : localNow);
    return this.prevLocal;
  }
}
