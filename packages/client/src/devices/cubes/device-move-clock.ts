/** Packets arrive in bursts; the cube's own clock keeps the spacing of the moves, for as long as it can be believed. */

const LONGEST_STEP_MS = 60_000;
const LONGEST_DELAY_MS = 2000;
/** More than the usual delays and the drift of a solve, whose moves would lose their spacing at each of them. */
const LONGEST_LEAD_MS = 250;
/** After one, the clock is set right: a drift that adds up would one day make a solve jump. */
const PAUSE_MS = 500;
const USUAL_DELAY_MS = 50;
/** As a share of the pause. What a packet is late beyond that is its own delay. */
const LARGEST_DRIFT = 0.05;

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
    let delay = localNow - (this.prevLocal + step);
    if (step > PAUSE_MS) delay = Math.max(0, Math.min(delay, USUAL_DELAY_MS), delay - step * LARGEST_DRIFT);
    // No turn lies ahead: if one seems to by far, the packet that set the clock came late.
    const isBelieved = step >= 0 && step <= LONGEST_STEP_MS && delay <= LONGEST_DELAY_MS && delay >= -LONGEST_LEAD_MS;
    this.prevDevice = deviceTimestamp;
    // Nor does a turn come before the one before it.
    this.prevLocal = Math.max(this.prevLocal, isBelieved ? localNow - delay : localNow);
    return this.prevLocal;
  }
}
