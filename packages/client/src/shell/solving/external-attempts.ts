/**
 * An attempt that a timer device drives. It belongs to the scramble and the session of the moment when the hands went
 * down, whatever the screen shows by the time the device stops.
 */
import type { ExternalTimerKind, TimerDeviceEvent } from '../../devices/timer-devices.ts';
import type { TimerDriver } from '../../timer/timer-driver.ts';
import { mayDeviceStart } from '../core/layers.ts';
import type { RootStore } from '../core/root-store.ts';
import type { ScrambleQueue } from '../scramble/scramble-queue.ts';
import type { AttemptPlace } from './solve-listeners.ts';
import type { Solving } from './solving.ts';

type DeviceState = TimerDeviceEvent['state'];

const abandoning: readonly DeviceState[] = ['DISCONNECT', 'IDLE', 'GAN_RESET'];
const beginning: readonly DeviceState[] = ['HANDS_ON', 'GET_SET', 'INSPECTION', 'RUNNING'];
const leaving: readonly DeviceState[] = ['HANDS_OFF', 'STOPPED', 'FINISHED'];

export class ExternalAttempts {
  private externalAttempt: { kind: ExternalTimerKind; place: AttemptPlace; running: boolean } | undefined;

  constructor(
    private readonly on: { root: RootStore; timerDriver: TimerDriver; queue: ScrambleQueue; solving: Solving },
  ) {}

  get runningKind(): ExternalTimerKind | undefined {
    return this.externalAttempt?.running ? this.externalAttempt.kind : undefined;
  }

  readonly hear = (kind: ExternalTimerKind, { state, solveTime, inspectTime }: TimerDeviceEvent): void => {
    const { timerDriver, solving } = this.on;
    const mayBegin = beginning.includes(state) && this.isAllowed;
    const place = mayBegin ? solving.currentPlace : undefined;
    if (place) this.externalAttempt ??= { kind, place, running: false };
    const { externalAttempt } = this;
    if (externalAttempt?.kind !== kind) return;

    if (abandoning.includes(state)) {
      this.externalAttempt = undefined;
      // A run that was begun by hand is not the device's to drop.
      if (externalAttempt.running || timerDriver.machine.phase !== 'running') timerDriver.reset();
    } else if (state === 'RUNNING' && mayBegin && !externalAttempt.running && timerDriver.machine.phase !== 'running') {
      externalAttempt.running = timerDriver.startExternal(solveTime);
      if (externalAttempt.running) solving.pin(externalAttempt.place);
      else this.externalAttempt = undefined;
    } else if (state === 'STOPPED' && externalAttempt.running && isTime(solveTime)) {
      timerDriver.stopExternal(solveTime, inspectTime);
      this.externalAttempt = undefined;
    } else if (!externalAttempt.running && leaving.includes(state)) {
      // The hands left without a start, and the scramble may be another by the next one.
      this.externalAttempt = undefined;
    }
  };

  private get isAllowed(): boolean {
    return mayDeviceStart(this.on.root.getState()) && this.on.queue.canStartTimer;
  }
}

const isTime = (ms: number | undefined): ms is number => ms !== undefined && Number.isFinite(ms) && ms >= 0;
