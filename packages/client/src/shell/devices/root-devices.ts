/**
 * The timing devices of the root screen. They outlive their dialogs and the screens that show their button, and
 * arrive after the first screen.
 */
import { createStore } from 'zustand/vanilla';
import type { LocalizedText } from '../../base/localized-text.ts';
import { DeviceSwitch } from '../../devices/center/device-switch.ts';
import type { SmartCubeState } from '../../devices/cubes/smart-cube-connection.ts';
import type { ExternalTimerKind, TimerDeviceEvent } from '../../devices/timer-devices.ts';
import { TimerInputDevices } from '../../devices/timers/timer-input-devices.ts';
import type { AppServices } from '../app-services.ts';
import { setOverlayOpen } from '../core/layers.ts';
import { languageOf } from '../core/root-selectors.ts';
import type { OverlayId } from '../core/root-store.ts';
import { ExternalAttempts } from '../solving/external-attempts.ts';

export const timerOverlays = {
  'smart-timer': 'timer.smart-timer-device',
  stackmat: 'timer.stackmat-device',
} as const satisfies Record<ExternalTimerKind, OverlayId>;

const linkLost = { en: 'The connection to the timer was lost.', zh: '与计时器的连接已断开。' };
const runLost = {
  en: 'The connection to the timer was lost. This solve was not saved.',
  zh: '与计时器的连接已断开，本次成绩未保存。',
};

export class RootDevices {
  /** A further kind of device joins this, and connects through it. */
  readonly switch = new DeviceSwitch();
  readonly timers: TimerInputDevices;
  /** All that the menu knows of the smart cube, whose code arrives when it is chosen. */
  readonly cubeLink = createStore<Pick<SmartCubeState, 'phase' | 'deviceName'>>(() => ({
    phase: 'idle',
    deviceName: '',
  }));
  /** What choosing a row has begun, for its dialog to follow. */
  pendingDeviceConnect: Promise<unknown> | undefined;
  private readonly attempts: ExternalAttempts;

  constructor(private readonly services: AppServices) {
    this.attempts = new ExternalAttempts(services);
    this.timers = new TimerInputDevices(services.host, {
      language: () => languageOf(services.root.getState()),
      onDeviceEvent: (kind, event) => this.hear(kind, event),
      onConnectionLost: () => this.say(linkLost),
    });
    this.switch.join('smart-timer', this.timers.disconnectTimer);
    this.switch.join('stackmat', this.timers.stopStackmat);
  }

  readonly connectSmartTimer = () => this.switch.switchTo('smart-timer', () => this.timers.connectTimer());

  readonly startStackmat = (deviceId?: string) =>
    this.switch.switchTo('stackmat', () => this.timers.startStackmat(deviceId));

  openTimerDialog(kind: ExternalTimerKind): void {
    const { timer, stackmat } = this.timers.store.getState();
    if (kind === 'smart-timer' ? !timer.connected : !stackmat.listening) {
      this.pendingDeviceConnect = kind === 'smart-timer' ? this.connectSmartTimer() : this.startStackmat();
      this.pendingDeviceConnect.catch(() => {}); // the dialog tells of a failure
    }
    setOverlayOpen(this.services.root, true, timerOverlays[kind]);
  }

  /** Returns what ends it all. */
  start(): () => void {
    const { root, driver, devices } = this.services;
    // A run that was begun by hand can be ended by hand, even if a timer has come back meanwhile.
    devices.drivesTimer = () =>
      driver.machine.phase === 'running' ? this.attempts.runningKind !== undefined : this.timers.hasTimer;
    const unsubscribe = root.subscribe(({ openOverlay }, { openOverlay: before }) => {
      if (before !== openOverlay && Object.values(timerOverlays).some((id) => id === before)) this.closeDeviceDialog();
    });
    return () => {
      unsubscribe();
      this.switch.releaseAll();
    };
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
    const { driver } = this.services;
    if (event.state === 'DISCONNECT') {
      if (this.attempts.runningKind === kind && driver.machine.phase === 'running') this.say(runLost);
    } else if (driver.machine.phase !== 'running') {
      driver.cancelArm(); // the release that would end a hold is no longer heard
    }
    this.attempts.hear(kind, event);
  }

  private say(text: LocalizedText): void {
    const { root, changes } = this.services;
    changes.toast(text[languageOf(root.getState())]);
  }
}

const made = new WeakMap<AppServices, RootDevices>();

export function devicesOf(services: AppServices): RootDevices {
  const devices = made.get(services) ?? new RootDevices(services);
  made.set(services, devices);
  return devices;
}
