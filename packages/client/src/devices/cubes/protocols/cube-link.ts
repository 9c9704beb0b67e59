/** One connection to one cube: writes leave in order, and once it has ended nothing more is written or heard. */
import type { BleDevice, BleService, BleStop } from '../../../base/ble-transport.ts';
import { CONNECTION_CLOSED, type CubeTransport, type SmartCubeDriverCallbacks } from '../smart-cube-driver.ts';

/** Asked when a write's turn has come; false skips it. */
export type WriteGuard = () => boolean;

/** For a command that nobody waits for, and a farewell to a cube that may be gone already. */
export const ignoreFailure = (): void => {};

export class CubeLink {
  alive = true;
  private opened = false;
  private writes: Promise<unknown> = Promise.resolve();
  private readonly stops: BleStop[] = [];
  private readonly cleanUps: (() => void)[] = [];

  constructor(
    private readonly transport: CubeTransport,
    readonly device: BleDevice,
    readonly callbacks: SmartCubeDriverCallbacks,
  ) {}

  async open(): Promise<void> {
    this.ensureAlive();
    this.opened = true;
    await this.transport.connect(this.device.id, () => this.end() && this.callbacks.onDisconnect());
    this.ensureAlive();
  }

  /** Nothing where the transport cannot tell. */
  async services(): Promise<BleService[] | undefined> {
    const services = await this.transport.getServices?.(this.device.id);
    this.ensureAlive();
    return services;
  }

  async read(service: string, characteristic: string): Promise<Uint8Array> {
    this.ensureAlive();
    const value = await this.transport.read(this.device.id, service, characteristic);
    this.ensureAlive();
    return value;
  }

  write(service: string, characteristic: string, bytes: Uint8Array, guard?: WriteGuard): Promise<void> {
    const written = this.writes.then(async () => {
      this.ensureAlive();
      if (guard?.() !== false) await this.transport.write(this.device.id, service, characteristic, bytes);
    });
    this.writes = written.catch(ignoreFailure);
    return written;
  }

  async subscribe(service: string, characteristic: string, listener: (bytes: Uint8Array) => void): Promise<BleStop> {
    this.ensureAlive();
    const hear = (bytes: Uint8Array) => this.alive && listener(bytes);
    const stop = await this.transport.subscribe(this.device.id, service, characteristic, hear);
    this.stops.push(stop);
    this.ensureAlive();
    return stop;
  }

  onEnd(cleanUp: () => void): void {
    if (this.alive) this.cleanUps.push(cleanUp);
    else cleanUp();
  }

  fail(cause?: Error): void {
    if (this.end()) this.callbacks.onProtocolError(cause);
  }

  /** Says whether it was alive until now. */
  end(): boolean {
    if (!this.alive) return false;
    this.alive = false;
    for (const cleanUp of this.cleanUps) cleanUp();
    return true;
  }

  /** Gives the radio back; never fails. */
  async release(): Promise<void> {
    for (const stop of this.stops.splice(0)) await stop().catch(ignoreFailure);
    if (this.opened) await this.transport.disconnect(this.device.id).catch(ignoreFailure);
  }

  ensureAlive(): void {
    if (!this.alive) throw new Error(CONNECTION_CLOSED);
  }
}

/** What a protocol can do once it has been started on a link. */
export interface CubeSession {
  requestState(): Promise<void>;
  resetDeviceState?(): Promise<void>;
  beforeDisconnect?(): Promise<void>;
}
