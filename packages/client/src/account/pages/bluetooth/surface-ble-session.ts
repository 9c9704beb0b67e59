/** Lends one Bluetooth device, of the person's choice, to the Tools page: runs its requests in order and answers each. */
import type { BleDevice, BleDeviceRequest, BleStop, BleTransport } from '../../../base/ble-transport.ts';
import { asRecord, isText } from '../../../base/value-checks.ts';
import { parseBleProxyRequest, type SurfaceBleRequest } from './proxy-requests.ts';

/**
 * The signal aborts when the session ends. The promise must settle then, since `dispose` waits for
 * the pick under way.
 */
export type PickDevice = (
  transport: BleTransport,
  options: BleDeviceRequest,
  signal: AbortSignal,
) => Promise<BleDevice>;

function messageOf(error: unknown): string {
  const { message } = asRecord(error);
  return (isText(message) && message) || 'Bluetooth operation failed';
}

/**
 * Each request becomes a turn at the end of `lastTurn`, so it starts once the one before has
 * settled. After the end, turns still waiting do nothing.
 */
export class SurfaceBleSession {
  private readonly ending = new AbortController();
  private readonly subscriptions = new Map<string, BleStop>();
  private lastTurn = Promise.resolve();
  private lastId = 0;
  private device: BleDevice | undefined;
  /** Tells the present connection from earlier ones, whose end may be reported late. */
  private connection = 0;

  constructor(
    private readonly transport: BleTransport,
    private readonly post: (message: object) => void,
    private readonly pickDevice: PickDevice,
  ) {}

  receive(data: unknown): void {
    const request = parseBleProxyRequest(data);
    // Ids must rise: after 3, a 2 or another 3 is dropped unanswered, while a jump to 5 is fine.
    if (!request || this.isClosed || request.id <= this.lastId) return;
    const { id } = request;
    this.lastId = id;
    this.lastTurn = this.lastTurn.then(async () => {
      if (this.isClosed) return;
      // A failure becomes an answer too, so the turns behind it still run. An empty list is
      // truthy: a read of no bytes sends `value: []`.
      await this.run(request).then(
        (value) => this.send({ id, ok: true, ...(value && { value }) }),
        (error) => this.send({ id, ok: false, error: messageOf(error) }),
      );
    });
  }

  /** Ends once the radio is free. */
  dispose(): Promise<void> {
    if (!this.isClosed) {
      // 'closed' has to go out before the abort, which silences `send`. The disconnect queues
      // behind the turn under way, as that may still be connecting.
      this.send({ event: 'closed' });
      this.ending.abort();
      this.lastTurn = this.lastTurn.then(() => this.disconnect());
    }
    return this.lastTurn;
  }

  private get isClosed(): boolean {
    return this.ending.signal.aborted;
  }

  private send(message: object): void {
    if (!this.isClosed) this.post(message);
  }

  private async run(request: SurfaceBleRequest): Promise<object | undefined> {
    const { transport, subscriptions } = this;
    if (request.op === 'pick') return this.pick(request.options);
    if (!this.device) throw new Error('No selected Bluetooth device');
    const { id } = this.device;
    if (!('service' in request)) {
      if (request.op === 'services') return transport.getServices(id);
      return void (await (request.op === 'connect' ? this.connect(id) : this.disconnect()));
    }

    const { service, characteristic } = request;
    // In lower case, so that one characteristic spelled in two ways has one subscription.
    const key = `${service}/${characteristic}`.toLowerCase();
    if (request.op === 'read') return [...(await transport.read(id, service, characteristic))];
    if (request.op === 'write') await transport.write(id, service, characteristic, Uint8Array.from(request.bytes));
    else if (request.op === 'unsubscribe') {
      const stop = subscriptions.get(key);
      // Taken out before the stop is awaited, so the key is free again even if that fails.
      subscriptions.delete(key);
      await stop?.();
    } else if (!subscriptions.has(key)) {
      const passOn = (bytes: Uint8Array) => this.send({ event: 'value', service, characteristic, bytes: [...bytes] });
      subscriptions.set(key, await transport.subscribe(id, service, characteristic, passOn));
    }
    return undefined;
  }

  private async pick(options: BleDeviceRequest): Promise<object | undefined> {
    const { transport } = this;
    // The choice lasts as long as the session. `disconnect` leaves `device` set, so the page can
    // connect again without a new pick.
    if (this.device) throw new Error('Device already selected');
    await transport.initialize();
    if (this.isClosed) return undefined;
    const device = await this.pickDevice(transport, options, this.ending.signal);
    this.device = device;
    // The map and its byte arrays become plain lists: 1 → (2, 3) goes out as `[[1, [2, 3]]]`.
    return {
      ...device,
      macAddress: device.macAddress ?? (await transport.getDeviceMac?.(device.id)),
      manufacturerData: [...(device.manufacturerData ?? [])].map(([company, bytes]) => [company, [...bytes]]),
    };
  }

  private async connect(deviceId: string): Promise<void> {
    const connection = await this.leaveConnection();
    // After a first connect the number is 1. A reconnect or a requested disconnect makes it 2, so
    // the first one's end is no longer told.
    const onDisconnect = () => connection === this.connection && this.send({ event: 'disconnected' });
    if (!this.isClosed) await this.transport.connect(deviceId, onDisconnect);
  }

  private async disconnect(): Promise<void> {
    await this.leaveConnection();
    if (this.device) await this.transport.disconnect(this.device.id).catch(() => {}); // it may be gone already
  }

  private async leaveConnection(): Promise<number> {
    // Raised before the stops are awaited, so an end reported meanwhile already counts as old.
    this.connection++;
    for (const stop of this.subscriptions.values()) await stop().catch(() => {}); // as may its notifications
    this.subscriptions.clear();
    return this.connection;
  }
}
