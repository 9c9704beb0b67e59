/** A transport with one simulated device in reach, and air in which its packets can be lost, doubled or delayed. */
import type { BleDeviceChoice, BleService, BleStop, BleTransport } from '../../../base/ble-transport.ts';
import { SIMULATED_MAC, type SimulatedPeripheral } from './simulated-cube.ts';

export class SimulatedRadio implements BleTransport {
  /** Decides what becomes of each packet from the device. */
  air: (packet: Uint8Array, deliver: (packet: Uint8Array) => void) => void = (packet, deliver) => deliver(packet);
  private onDisconnect: (() => void) | undefined;
  private readonly listeners = new Map<string, (bytes: Uint8Array) => void>();

  /** The id is the address on Android, and says nothing elsewhere. */
  constructor(
    private readonly device: SimulatedPeripheral,
    private readonly id = SIMULATED_MAC,
  ) {
    // `air` is looked up for each packet, so a test can replace it while connected. The listener
    // is looked up on delivery, so a delayed packet is dropped if nobody listens any more.
    device.notify = (characteristic, packet) =>
      this.air(packet, (heard) => this.listeners.get(characteristic)?.(heard));
  }

  get connected(): boolean {
    return this.onDisconnect !== undefined;
  }

  /**
   * The link counts as lost before the callback runs, so the callback sees `connected` as false. A
   * second call finds no callback and does nothing. `disconnect` comes through here too, so a
   * wanted end is also reported to `onDisconnect`.
   */
  loseLink(): void {
    const { onDisconnect } = this;
    this.onDisconnect = undefined;
    this.listeners.clear();
    onDisconnect?.();
  }

  async initialize(): Promise<void> {}

  async requestDevice(): Promise<BleDeviceChoice> {
    return { id: this.id, name: this.device.name };
  }

  async connect(_id: string, onDisconnect: () => void): Promise<void> {
    this.onDisconnect = onDisconnect;
  }

  async disconnect(): Promise<void> {
    this.loseLink();
  }

  async getServices(): Promise<BleService[]> {
    return [...this.device.services];
  }

  async getMtu(): Promise<undefined> {}

  /**
   * Reads and writes do not pass through `air`; only notifications can be spoiled. A device that
   * offers a readable characteristic must have a `read` method.
   */
  async read(_id: string, service: string, characteristic: string): Promise<Uint8Array> {
    this.require(service, characteristic, 'read');
    return this.device.read!(characteristic);
  }

  /**
   * The device acts at once, so with the default `air` its answers reach the listener before this
   * promise resolves.
   */
  async write(_id: string, service: string, characteristic: string, bytes: Uint8Array): Promise<void> {
    this.require(service, characteristic, 'write');
    this.device.receive(characteristic, bytes);
  }

  async subscribe(
    _id: string,
    service: string,
    characteristic: string,
    onValue: (bytes: Uint8Array) => void,
  ): Promise<BleStop> {
    this.require(service, characteristic, 'notify');
    // There is one listener per characteristic, and a second subscription replaces the first.
    this.listeners.set(characteristic, onValue);
    return async () => void this.listeners.delete(characteristic);
  }

  /**
   * Fails as a real link would when there is no connection, or when the service lacks the
   * characteristic or the operation.
   */
  private require(service: string, characteristic: string, operation: 'read' | 'write' | 'notify'): void {
    if (!this.connected) throw new Error('Not connected');
    const offered = this.device.services.find(({ uuid }) => uuid === service)?.characteristics;
    if (!offered?.find(({ uuid }) => uuid === characteristic)?.properties[operation]) {
      throw new Error(`${characteristic} does not ${operation}`);
    }
  }
}
