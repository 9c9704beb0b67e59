import { smoothClockOffset } from './room/room-rules.ts';

/** Two readings of one moment differ by far less. */
const LEAP_MS = 100;

/**
 * The room's time on this device, told by the clock that nobody sets. That one may stand still while the device sleeps:
 * the wall clock has then leapt ahead of it, and only the room's next answer tells the time again.
 */
export class RoomClock {
  /** The room's time less the steady clock's. */
  private offset: number | undefined;
  private wallLead = Infinity;

  get nowMs(): number | undefined {
    const steadyMs = this.readSteady();
    return this.offset === undefined ? undefined : steadyMs + this.offset;
  }

  hear(serverMs: number): void {
    const steadyMs = this.readSteady();
    // An answer can only be late, never early: one that shows more time gone by than was known is right.
    this.offset = Math.max(serverMs - steadyMs, smoothClockOffset(this.offset, serverMs, steadyMs));
  }

  private readSteady(): number {
    const steadyMs = performance.timeOrigin + performance.now();
    const wallLead = Date.now() - steadyMs;
    if (wallLead > this.wallLead + LEAP_MS) this.offset = undefined;
    this.wallLead = wallLead;
    return steadyMs;
  }
}
