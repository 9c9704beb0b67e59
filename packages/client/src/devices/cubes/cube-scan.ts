/** A live list of the cubes nearby, for a transport that offers one in place of its picker. */
import type { BleDevice, BleStop } from '../../base/ble-transport.ts';

const SCAN_MS = 8000;

export interface CubeScanState {
  scanning: boolean;
  availableDevices: readonly BleDevice[];
}

export class CubeScan {
  private generation = 0;
  private timer: ReturnType<typeof setTimeout> | undefined;
  /** Never fails; a scan that is still starting is stopped when it has started. */
  private running: Promise<BleStop | undefined> = Promise.resolve(undefined);

  constructor(private readonly publish: (change: Partial<CubeScanState>) => void) {}

  /** Fails only while it is still wanted. */
  async start(scan: (onDevices: (devices: BleDevice[]) => void) => Promise<BleStop>): Promise<void> {
    const stopped = this.stop();
    const { generation } = this;
    const isCurrent = () => generation === this.generation;
    this.publish({ scanning: true, availableDevices: [] });
    const starting = stopped.then(() =>
      isCurrent() ? scan((availableDevices) => isCurrent() && this.publish({ availableDevices })) : undefined,
    );
    this.running = starting.catch(() => undefined);
    try {
      await starting;
      if (isCurrent()) this.timer = setTimeout(() => void this.stop(), SCAN_MS);
    } catch (error) {
      if (!isCurrent()) return;
      this.publish({ scanning: false });
      throw error;
    }
  }

  async stop(): Promise<void> {
    this.generation++;
    clearTimeout(this.timer);
    this.publish({ scanning: false });
    // A scan that refuses to stop has no listener any more, and must not keep a cube from connecting.
    this.running = this.running.then((stop) => stop?.().catch(() => {})).then(() => undefined);
    await this.running;
  }
}
