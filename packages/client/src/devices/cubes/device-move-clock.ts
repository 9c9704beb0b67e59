/** Packets arrive in bursts; the cube's own clock keeps the spacing of the moves, for as long as it can be believed. */

const LONGEST_STEP_MS = 60_000;
const LONGEST_DELAY_MS = 2000;
/** More than the usual delays and the drift of a solve, whose moves would lose their spacing at each of them. */
const LONGEST_LEAD_MS = 250;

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
    const lead = projected - localNow;
    // No turn lies ahead: if one seems to by far, the packet that set the clock came late.
    const isBelieved = step >= 0 && step <= LONGEST_STEP_MS && lead >= -LONGEST_DELAY_MS && lead <= LONGEST_LEAD_MS;
    this.prevDevice = deviceTimestamp;
    // Nor does a turn come before the one before it.
    this.prevLocal = isBelieved ? projected : Math.max(localNow, this.prevLocal);
    return this.prevLocal;
  }
}
