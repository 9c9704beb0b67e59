/**
 * The root screen's one way to the Bluetooth timer and the Stackmat: what both say goes to one listener, and what
 * their dialogs show stands in one store. The code of each arrives when it is first connected.
 */
import { createStore } from 'zustand/vanilla';
import type { BleDevice, BleTransport } from '../../base/ble-transport.ts';
import { late } from '../../base/late.ts';
import type { Language } from '../../base/localized-text.ts';
import type { AudioInput } from '../stackmat/microphone.ts';
import { emptyStackmatSnapshot, type StackmatSnapshot } from '../stackmat/stackmat-snapshot.ts';
import type { StackmatSource } from '../stackmat/stackmat-source.ts';
import type { ExternalTimerKind, TimerDeviceEvent } from '../timer-devices.ts';
import { noTimerStatus, type TimerDeviceStatus, timerDeviceStatusOf } from './timer-source.ts';

export interface TimerDeviceHost {
  createBleTransport?: (() => Promise<BleTransport>) | undefined;
  createStackmatSource?: (() => Promise<StackmatSource>) | undefined;
}

export interface TimerMacPrompt {
  readonly deviceName: string;
  readonly suggestedMac?: string | undefined;
}

export interface TimerInputState {
  readonly timer: TimerDeviceStatus;
  /** Found so far, while a scan runs. */
  readonly devices: readonly BleDevice[];
  readonly macPrompt: TimerMacPrompt | undefined;
  /** Apart from `listening`, up to date only during `watchStackmat`. */
  readonly stackmat: StackmatSnapshot;
}

export interface TimerInputListener {
  language(): Language;
  onDeviceEvent(kind: ExternalTimerKind, event: TimerDeviceEvent): void;
  onConnectionLost(): void;
}

export class TimerInputDevices {
  readonly store = createStore<TimerInputState>(() => ({
    timer: noTimerStatus,
    devices: [],
    macPrompt: undefined,
    stackmat: emptyStackmatSnapshot(),
  }));

  private readonly timer = late(() => this.createTimer());
  private readonly stackmat = late(() => this.createStackmat());
  /** Counted, so that a device that was given up while its code was on the way does not connect after all. */
  private readonly releases = { timer: 0, stackmat: 0 };
  private select: ((id: string) => void) | undefined;
  private answerMac: ((mac: string | undefined) => void) | undefined;

  constructor(
    private readonly host: TimerDeviceHost,
    private readonly listener: TimerInputListener,
  ) {}

  /** A microphone that hears no timer leaves the timing to the screen. */
  get hasTimer(): boolean {
    return Boolean(this.timer.loaded?.connected || this.stackmat.loaded?.snapshot().signalPresent);
  }

  async connectTimer(): Promise<void> {
    const releases = this.releases.timer;
    const timer = await this.timer();
    if (releases === this.releases.timer) await timer.connect();
  }

  readonly disconnectTimer = async (): Promise<void> => {
    this.releases.timer++;
    this.resolveMac(undefined);
    await this.timer.loaded?.disconnect();
  };

  readonly selectDevice = (id: string): void => this.select?.(id);

  readonly resolveMac = (mac: string | undefined): void => {
    this.answerMac?.(mac);
    this.answerMac = undefined;
    this.store.setState({ macPrompt: undefined });
  };

  async startStackmat(deviceId?: string): Promise<void> {
    const releases = this.releases.stackmat;
    const stackmat = await this.stackmat();
    if (releases === this.releases.stackmat) await stackmat.connect(deviceId);
  }

  readonly stopStackmat = (): void => {
    this.releases.stackmat++;
    void this.stackmat.loaded?.disconnect();
  };

  readonly listInputDevices = async (): Promise<AudioInput[]> => this.stackmat.loaded?.listInputDevices() ?? [];

  /** Brings the reading and the meters into the store once a frame, until what it returns is called. */
  watchStackmat(): () => void {
    const follow = () => {
      const stackmat = this.stackmat.loaded;
      if (stackmat?.connected) this.store.setState({ stackmat: stackmat.snapshot() });
      frame = requestAnimationFrame(follow);
    };
    let frame = requestAnimationFrame(follow);
    return () => cancelAnimationFrame(frame);
  }

  private async createTimer() {
    if (!this.host.createBleTransport) throw new Error('Bluetooth unavailable');
    const [transport, { createSmartTimer }] = await Promise.all([
      this.host.createBleTransport(),
      import('./smart-timer.ts'),
    ]);
    const timer = createSmartTimer(transport, this.listener.language(), {
      onConnectionLost: () => this.listener.onConnectionLost(),
      onDevices: (devices, select) => {
        this.select = select;
        this.store.setState({ devices });
      },
      onNeedMac: (deviceName, suggestedMac) =>
        new Promise((answer) => {
          this.answerMac?.(undefined);
          this.answerMac = answer;
          this.store.setState({ macPrompt: { deviceName, suggestedMac } });
        }),
    });
    timer.subscribe((event) => this.listener.onDeviceEvent('smart-timer', event));
    timer.subscribe(() => this.store.setState({ timer: timerDeviceStatusOf(timer) }));
    return timer;
  }

  private async createStackmat(): Promise<StackmatSource> {
    if (!this.host.createStackmatSource) throw new Error('mic-not-supported');
    const stackmat = await this.host.createStackmatSource();
    stackmat.subscribe((event) => this.listener.onDeviceEvent('stackmat', event));
    stackmat.subscribeSnapshot(({ listening }) => {
      if (listening !== this.store.getState().stackmat.listening)
        this.store.setState({ stackmat: stackmat.snapshot() });
    });
    return stackmat;
  }
}
