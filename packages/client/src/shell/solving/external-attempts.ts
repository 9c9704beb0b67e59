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

/** A start and a lost link may be heard this late. */
const LATEST_WORD_MS = 6000;

interface ExternalAttempt {
  kind: ExternalTimerKind;
  place: AttemptPlace;
  running: boolean;
}

/** A run whose device was lost. The device has measured on, and may tell the result when it is back. */
interface CutOffRun {
  attempt: ExternalAttempt;
  device: string;
  startedAtMs: number;
  lostAtMs: number;
}

export class ExternalAttempts {
  private externalAttempt: ExternalAttempt | undefined;
  private cutOff: CutOffRun | undefined;
  /** The last result of any device. */
  private heardMs: number | undefined;

  constructor(
    private readonly on: { root: RootStore; timerDriver: TimerDriver; queue: ScrambleQueue; solving: Solving },
  ) {
    // What the person has timed or typed since may be this very run.
    on.root.subscribe(({ lastResult }) => {
      if (lastResult) this.cutOff = undefined;
    });
  }

  get runningKind(): ExternalTimerKind | undefined {
    return this.externalAttempt?.running ? this.externalAttempt.kind : undefined;
  }

  /** `device`: its name, to tell it from another of its kind. */
  readonly hear = (kind: ExternalTimerKind, event: TimerDeviceEvent, device = ''): void => {
    const { state, solveTime, inspectTime } = event;
    const { timerDriver, solving } = this.on;
    if (beginning.includes(state)) this.cutOff = undefined;
    else if (state === 'STOPPED' && solveTime) {
      if (this.cutOff && this.isResultOf(this.cutOff, kind, device, solveTime)) this.takeUp(this.cutOff);
      this.heardMs = solveTime;
    }
    const mayBegin = beginning.includes(state) && this.isAllowed;
    const place = mayBegin ? solving.currentPlace : undefined;
    if (place) this.externalAttempt ??= { kind, place, running: false };
    const { externalAttempt } = this;
    if (externalAttempt?.kind !== kind) return;

    if (abandoning.includes(state)) {
      const { startedAtMs } = timerDriver.machine;
      if (state === 'DISCONNECT' && externalAttempt.running && startedAtMs !== null)
        this.cutOff = { attempt: externalAttempt, device, startedAtMs, lostAtMs: performance.now() };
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

  /** In doubt it is not: the person was told that the run is not saved, and may have gone on to another. */
  private isResultOf(run: CutOffRun, kind: ExternalTimerKind, device: string, timeMs: number): boolean {
    const { timerDriver, solving } = this.on;
    const { attempt, startedAtMs, lostAtMs } = run;
    const { sessionId, snapshot } = solving.currentPlace ?? {};
    return (
      timerDriver.machine.phase === 'idle' &&
      attempt.kind === kind &&
      run.device === device &&
      attempt.place.sessionId === sessionId &&
      attempt.place.snapshot.event === snapshot?.event &&
      attempt.place.snapshot.scramble === snapshot.scramble &&
      timeMs !== this.heardMs && // an earlier result, said again
      timeMs >= lostAtMs - startedAtMs - LATEST_WORD_MS &&
      timeMs <= performance.now() - startedAtMs + LATEST_WORD_MS
    );
  }

  private takeUp({ attempt }: CutOffRun): void {
    this.cutOff = undefined;
    this.externalAttempt = attempt;
    this.on.solving.pin(attempt.place);
  }

  private get isAllowed(): boolean {
    return mayDeviceStart(this.on.root.getState()) && this.on.queue.canStartTimer;
  }
}

const isTime = (ms: number | undefined): ms is number => ms !== undefined && Number.isFinite(ms) && ms >= 0;
