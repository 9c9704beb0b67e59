/**
 * A Bluetooth timer, from choosing it to losing it, with one try to get it back.
 *
 * Every connect, disconnect and loss ends the attempt before it, whose steps look at that after each wait.
 * Releases stand in one line, and a new connection waits for the end of it.
 */
import type { BleDevice, BlePickerLabels, BleTransport } from '../../base/ble-transport.ts';
import { type DeviceKeys, requireDeviceKey } from '../bluetooth/device-keys.ts';
import { macFromManufacturerData, normalizeMac, qiyiManufacturerDataLayout } from '../bluetooth/mac-address.ts';
import type { TimerDeviceEvent } from '../timer-devices.ts';
import { type QiYiTimerMemory, qiyiTimerIds, qiyiTimerMacFromName, startQiYiTimerSession } from './qiyi-timer.ts';
import { pickTimer, plainTimerOf, type ShowDevices, scanForTimer, timerKindOf, timerRequest } from './timer-choice.ts';
import { startPlainTimerSession, type TimerLink, type TimerLinkSession } from './timer-link.ts';
import { type TimerDeviceSource, TimerEvents } from './timer-source.ts';

const RECONNECT_AFTER_MS = 2500;

export interface SmartTimerCallbacks {
  onNeedMac(deviceName: string, suggestedMac: string | undefined): Promise<string | undefined>;
  onConnectionLost(): void;
  onDevices?: ShowDevices;
}

interface ChosenTimer extends BleDevice {
  readonly ids: { readonly service: string; readonly notify: string };
  readonly startSession: (link: TimerLink, onEvent: (event: TimerDeviceEvent) => void) => Promise<TimerLinkSession>;
}

function goOnUnless(ended: AbortSignal): void {
  if (ended.aborted) throw new Error('Connection cancelled');
}

export class SmartTimerConnection extends TimerEvents implements TimerDeviceSource {
  private device: ChosenTimer | undefined;
  private session: TimerLinkSession | undefined;
  private connecting = false;
  private attempt = new AbortController();
  private reconnect: ReturnType<typeof setTimeout> | undefined;
  /** The device that the transport was asked to connect, until it is asked to let go. */
  private heldId: string | undefined;
  /** The last scan or connect of the transport, which a release must not overtake. */
  private transportWork: Promise<unknown> | undefined;
  private teardowns = Promise.resolve();
  /** Also for a link that the person makes again. */
  private readonly qiyiMemory: QiYiTimerMemory = {};

  constructor(
    private readonly transport: BleTransport,
    private readonly pickerLabels: BlePickerLabels,
    private readonly callbacks: SmartTimerCallbacks,
    private readonly keys: DeviceKeys,
  ) {
    super();
  }

  get connected(): boolean {
    return this.session !== undefined;
  }

  get deviceName(): string {
    return this.device?.name ?? '';
  }

  get kind(): TimerDeviceSource['kind'] {
    return timerKindOf(this.deviceName);
  }

  async connect(): Promise<void> {
    if (this.connected || this.connecting) return;
    const ended = this.nextAttempt();
    this.connecting = true;
    try {
      await this.teardowns;
      if (ended.aborted) return;
      await this.transport.initialize();
      const device = !ended.aborted && (await this.choose(ended));
      if (!device || ended.aborted) return;
      if (timerKindOf(device.name) === 'unknown') throw new Error(this.pickerLabels.noDeviceFound);
      const plain = plainTimerOf(device.name);
      if (plain)
        return await this.establish(
          { ...device, ids: plain.ids, startSession: (...ends) => startPlainTimerSession(...ends, plain.decode) },
          ended,
        );
      // Before anybody is asked for an address that could not be used.
      const key = requireDeviceKey(this.keys, 'qiyiTimer');
      const mac = await this.findMac(device, ended);
      const options = { mac, key, memory: this.qiyiMemory };
      if (mac && !ended.aborted)
        await this.establish(
          { ...device, ids: qiyiTimerIds, startSession: (...ends) => startQiYiTimerSession(...ends, options) },
          ended,
        );
    } finally {
      if (!ended.aborted) this.connecting = false;
    }
  }

  disconnect(): Promise<void> {
    this.device = undefined;
    this.drop();
    return this.teardowns;
  }

  private nextAttempt(): AbortSignal {
    clearTimeout(this.reconnect);
    this.attempt.abort();
    this.attempt = new AbortController();
    return this.attempt.signal;
  }

  private choose(ended: AbortSignal): Promise<BleDevice | undefined> {
    const { transport } = this;
    const { onDevices } = this.callbacks;
    const request = timerRequest(this.pickerLabels);
    if (!transport.scanDevices || !onDevices) return pickTimer(transport, request);
    const choice = scanForTimer(transport.scanDevices.bind(transport), request, onDevices, ended);
    this.transportWork = choice;
    return choice;
  }

  private async findMac(device: BleDevice, ended: AbortSignal): Promise<string | undefined> {
    const known =
      normalizeMac(device.macAddress) ??
      normalizeMac(device.id) ??
      normalizeMac(await this.transport.getDeviceMac?.(device.id)) ??
      macFromManufacturerData(device.manufacturerData, qiyiManufacturerDataLayout);
    if (known || ended.aborted) return known;
    return normalizeMac(await this.callbacks.onNeedMac(device.name, qiyiTimerMacFromName(device.name)));
  }

  private async establish(device: ChosenTimer, ended: AbortSignal): Promise<void> {
    this.device = device;
    this.connecting = true;
    const lose = () => {
      if (!ended.aborted) this.lose(device);
    };
    const hear = (event: TimerDeviceEvent) => (event.state === 'DISCONNECT' ? lose() : this.emit(event));
    try {
      await this.teardowns;
      goOnUnless(ended);
      this.heldId = device.id;
      this.transportWork = this.transport.connect(device.id, lose);
      await this.transportWork;
      goOnUnless(ended);
      const session = await device.startSession(this.linkTo(device, ended), hear);
      if (ended.aborted) await session.cleanup();
      goOnUnless(ended);
      this.session = session;
      this.connecting = false;
      this.emit({ state: this.state === 'DISCONNECT' ? 'IDLE' : this.state });
    } catch (error) {
      if (!ended.aborted) this.drop();
      await this.teardowns;
      throw error;
    }
  }

  private linkTo({ id, ids: { service, notify } }: ChosenTimer, ended: AbortSignal): TimerLink {
    const { transport } = this;
    return {
      subscribe: (listener) => transport.subscribe(id, service, notify, (packet) => ended.aborted || listener(packet)),
      async write(packet) {
        goOnUnless(ended);
        await transport.write(id, service, qiyiTimerIds.write, packet);
      },
    };
  }

  private lose(device: ChosenTimer): void {
    this.callbacks.onConnectionLost();
    const ended = this.drop();
    // A try that fails has said "DISCONNECT" again, which is all there is to say.
    const tryAgain = () => ended.aborted || this.establish(device, ended).catch(() => {});
    this.reconnect = setTimeout(tryAgain, RECONNECT_AFTER_MS);
  }

  /** Ends the attempt and lets go of all that it holds; answers with the attempt that follows it. */
  private drop(): AbortSignal {
    const ended = this.nextAttempt();
    const { session, heldId, transportWork } = this;
    this.session = this.heldId = undefined;
    this.connecting = false;
    void session?.cleanup();
    this.teardowns = this.teardowns.then(async () => {
      await Promise.allSettled([transportWork]);
      // A device that is gone already cannot be disconnected.
      if (heldId !== undefined) await this.transport.disconnect(heldId).catch(() => {});
    });
    this.emit({ state: 'DISCONNECT' });
    return ended;
  }
}
