/**
 * Hands the radio to the Tools page and takes it back. One party has it at a time: the page's session begins once the
 * earlier one has ended and the app's own devices are off, and those connect again only after a `release`.
 */
import type { BleTransport } from '../../../base/ble-transport.ts';
import { asRecord } from '../../../base/value-checks.ts';
import { type PickDevice, SurfaceBleSession } from './surface-ble-session.ts';

const MOST_EARLY_REQUESTS = 32;

export interface ProxyMeans {
  /** Absent on a host without Bluetooth. */
  readonly createTransport: (() => Promise<BleTransport>) | undefined;
  isToolsShown(): boolean;
  disconnectAllDevices(): Promise<unknown>;
  readonly pickDevice: PickDevice;
}

function refuse(port: MessagePort): void {
  port.postMessage({ event: 'closed' });
  port.close();
}

export class BluetoothProxy {
  private lent: { readonly session: SurfaceBleSession; readonly port: MessagePort } | undefined;
  private disposal: Promise<unknown> = Promise.resolve();
  /** A hand-over that a release or another has overtaken gives up. */
  private generation = 0;

  constructor(private readonly means: ProxyMeans) {}

  /** Ends once the radio is free. */
  release(): Promise<unknown> {
    this.generation++;
    this.disposal = Promise.all([this.disposal, this.lent?.session.dispose()]);
    this.lent?.port.close();
    this.lent = undefined;
    return this.disposal;
  }

  async open(port: MessagePort): Promise<void> {
    const { createTransport, isToolsShown, disconnectAllDevices, pickDevice } = this.means;
    if (!createTransport || !isToolsShown()) return refuse(port);
    const released = this.release();
    const { generation } = this;
    const early: unknown[] = [];
    let isWithdrawn = false;
    const isWanted = () => !isWithdrawn && generation === this.generation && isToolsShown();
    port.onmessage = ({ data }) => {
      if (asRecord(data).dispose) isWithdrawn = true;
      else if (early.length < MOST_EARLY_REQUESTS) early.push(data);
    };

    const prepared = released
      .then(() => (isWanted() ? disconnectAllDevices().then(createTransport) : undefined))
      .catch((error) => console.warn('[account] Bluetooth not lent:', error));
    this.disposal = prepared;
    const transport = await prepared;
    if (!transport || !isWanted()) return refuse(port);

    const session = new SurfaceBleSession(transport, (message) => port.postMessage(message), pickDevice);
    this.lent = { session, port };
    port.onmessage = ({ data }) => {
      if (this.lent?.session !== session) return;
      if (asRecord(data).dispose || !isToolsShown()) void this.release();
      else session.receive(data);
    };
    for (const data of early) session.receive(data);
  }
}
