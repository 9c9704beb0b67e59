/**
 * Hands the radio to the Tools page and takes it back. One party has it at a time: the page's session begins once the
 * earlier one has ended and the app's own devices are off, and those connect again only after a release.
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
  private bluetoothProxySession: { readonly owner: SurfaceBleSession; readonly port: MessagePort } | undefined;
  private proxyDisposal: Promise<unknown> = Promise.resolve();
  /** A hand-over that a release or another has overtaken gives up. */
  private proxyGeneration = 0;

  constructor(private readonly means: ProxyMeans) {}

  /** Ends once the radio is free. */
  releaseBluetoothProxy(): Promise<unknown> {
    this.proxyGeneration++;
    this.proxyDisposal = Promise.all([this.proxyDisposal, this.bluetoothProxySession?.owner.dispose()]);
    this.bluetoothProxySession?.port.close();
    this.bluetoothProxySession = undefined;
    return this.proxyDisposal;
  }

  async open(port: MessagePort): Promise<void> {
    const { createTransport, isToolsShown, disconnectAllDevices, pickDevice } = this.means;
    if (!createTransport || !isToolsShown()) return refuse(port);
    const released = this.releaseBluetoothProxy();
    const { proxyGeneration } = this;
    const early: unknown[] = [];
    let isWithdrawn = false;
    const isWanted = () => !isWithdrawn && proxyGeneration === this.proxyGeneration && isToolsShown();
    port.onmessage = ({ data }) => {
      if (asRecord(data).dispose) isWithdrawn = true;
      else if (early.length < MOST_EARLY_REQUESTS) early.push(data);
    };

    const prepared = released
      .then(() => (isWanted() ? disconnectAllDevices().then(createTransport) : undefined))
      .catch((error) => console.warn('[account] Bluetooth not lent:', error));
    this.proxyDisposal = prepared;
    const transport = await prepared;
    if (!transport || !isWanted()) return refuse(port);

    const session = new SurfaceBleSession(transport, (message) => port.postMessage(message), pickDevice);
    this.bluetoothProxySession = { owner: session, port };
    port.onmessage = ({ data }) => {
      if (this.bluetoothProxySession?.owner !== session) return;
      if (asRecord(data).dispose || !isToolsShown()) void this.releaseBluetoothProxy();
      else session.receive(data);
    };
    for (const data of early) session.receive(data);
  }
}
