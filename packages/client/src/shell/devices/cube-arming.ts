/** Tells a timer that the cube has armed from one armed by hand, and a person who disarms it from a screen that does. */
import { isAttemptInactive } from '../../base/timer-phase.ts';
import type { TimerDriver } from '../../timer/timer-driver.ts';
import type { TimerState } from '../../timer/timer-machine.ts';

export class CubeArming {
  /** The timer was disarmed where it stands, so the cube is to be turned untimed. */
  isDeclined = false;
  /** The timer as the cube has armed it. Whatever a hand does makes another state of it. */
  private armed: TimerState | undefined;
  /** Also while a hand holds the timer to end the inspection. */
  private isInspecting = false;

  constructor(private readonly driver: Pick<TimerDriver, 'armFromCube' | 'machine'>) {}

  get isArmed(): boolean {
    return this.armed === this.driver.machine;
  }

  arm = (): boolean => {
    const isAccepted = this.driver.armFromCube();
    if (isAccepted) {
      this.armed = this.driver.machine;
      this.isDeclined = false;
    }
    return isAccepted;
  };

  /** After each change of the timer and the screen. `isOpen`: the same scramble, with nothing in the timer's way. */
  follow(isOpen: boolean): void {
    const { phase, inspectionStartedAtMs } = this.driver.machine;
    const wasWaiting = this.isInspecting || (this.armed !== undefined && !this.isArmed);
    this.isDeclined = isOpen && (this.isDeclined || (wasWaiting && isAttemptInactive(phase)));
    if (!this.isArmed) this.armed = undefined;
    this.isInspecting = phase !== 'running' && inspectionStartedAtMs !== null;
  }
}
