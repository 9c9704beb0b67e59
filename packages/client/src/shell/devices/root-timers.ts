/** The Bluetooth timer and the Stackmat timer of the root screen, from the moment that one of them is chosen. */
import type { LocalizedText } from '../../base/localized-text.ts';
import type { DeviceSwitch } from '../../devices/center/device-switch.ts';
import type { ExternalTimerKind, TimerDeviceEvent } from '../../devices/timer-devices.ts';
import { TimerInputDevices } from '../../devices/timers/timer-input-devices.ts';
import type { AppServices } from '../app-services.ts';
import { languageOf } from '../core/root-selectors.ts';
import { ExternalAttempts } from '../solving/external-attempts.ts';
import { devicesOf } from './root-devices.ts';

const linkLost = { en: 'The connection to the timer was lost.', zh: '与计时器的连接已断开。' };
const runLost = {
  en: 'The connection to the timer was lost. This solve was not saved.',
  zh: '与计时器的连接已断开，本次成绩未保存。',
};

class RootTimers {
  readonly timers: TimerInputDevices;
  /** What opening a dialog has begun, for that to follow. */
  pendingDeviceConnect: Promise<unknown> | undefined;
  private readonly attempts: ExternalAttempts;
  private readonly switch: DeviceSwitch;

  constructor(private readonly services: AppServices) {
    const { timerDriver, devices } = services;
    this.switch = devicesOf(services).switch;
    this.attempts = new ExternalAttempts(services);
    this.timers = new TimerInputDevices(services.host, {
      language: () => languageOf(services.root.getState()),
      onDeviceEvent: (kind, event) => this.hear(kind, event),
      onConnectionLost: () => this.say(linkLost),
    });
    this.switch.join('smart-timer', this.timers.disconnectTimer);
    this.switch.join('stackmat', this.timers.stopStackmat);
    this.timers.store.subscribe(({ timer, stackmat }) =>
      devicesOf(services).timerLinks.setState({ 'smart-timer': timer.connected, stackmat: stackmat.listening }),
    );
    // A run that was begun by hand can be ended by hand, even if a timer has come back meanwhile.
    devices.drivesTimer = () =>
      timerDriver.machine.phase === 'running' ? this.attempts.runningKind !== undefined : this.timers.hasTimer;
  }

  readonly connectSmartTimer = () => this.switch.switchTo('smart-timer', () => this.timers.connectTimer());

  readonly startStackmat = (deviceId?: string) =>
    this.switch.switchTo('stackmat', () => this.timers.startStackmat(deviceId));

  /** Returns what is to be done when it closes. */
  openTimerDialog(kind: ExternalTimerKind): () => void {
    const { timer, stackmat } = this.timers.store.getState();
    if (kind === 'smart-timer' ? !timer.connected : !stackmat.listening) {
      this.pendingDeviceConnect = kind === 'smart-timer' ? this.connectSmartTimer() : this.startStackmat();
      this.pendingDeviceConnect.catch(() => {}); // the dialog tells of a failure
    }
    return () => this.closeDeviceDialog();
  }

  /** However the dialog was closed: what has not connected by now never will. */
  private closeDeviceDialog(): void {
    const { timer, stackmat } = this.timers.store.getState();
    this.switch.abandon();
    this.pendingDeviceConnect = undefined;
    if (!timer.connected) void this.timers.disconnectTimer();
    if (!stackmat.listening) this.timers.stopStackmat();
  }

  private hear(kind: ExternalTimerKind, event: TimerDeviceEvent): void {
    const { timerDriver } = this.services;
    if (event.state === 'DISCONNECT') {
      if (this.attempts.runningKind === kind && timerDriver.machine.phase === 'running') this.say(runLost);
    } else if (timerDriver.machine.phase !== 'running') {
      timerDriver.cancelArm(); // the release that would end a hold is no longer heard
    }
    this.attempts.hear(kind, event);
  }

  private say(text: LocalizedText): void {
    const { root, changes } = this.services;
    changes.showToast(text[languageOf(root.getState())]);
  }
}

const made = new WeakMap<AppServices, RootTimers>();

export function timersOf(services: AppServices): RootTimers {
  const timers = made.get(services) ?? new RootTimers(services);
  made.set(services, timers);
  return timers;
}
