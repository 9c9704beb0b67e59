/** Bluetooth LE over the bridge's plugin, which in a browser speaks Web Bluetooth. */
import { Capacitor } from '@capacitor/core';
import {
  BleClient,
  type BleClientInterface,
  type BleDevice as PickedDevice,
  ScanMode,
  type ScanResult,
} from '@capacitor-community/bluetooth-le';
import type {
  BleDevice,
  BleDeviceChoice,
  BleDeviceRequest,
  BlePickerLabels,
  BleService,
  BleStop,
  BleTransport,
} from '@tavrinel/client/base/ble-transport.ts';

/**
 * How long to listen for manufacturer data, counted from when the scan has started.
 */
export const MANUFACTURER_SCAN_MS = 3000;

type ManufacturerData = BleDeviceChoice['manufacturerData'];

/** Android's picker for several makers at once. */
export interface SmartCubePicker {
  requestDevice(options: { namePrefixes: readonly string[] } & BlePickerLabels): Promise<PickedDevice>;
}

/** The plugin's own picker filters by one name at most, so it lists all that is near; it has the labels already. */
const unfilteredPicker = (client: BleClientInterface): SmartCubePicker => ({
  requestDevice: () => client.requestDevice({ scanMode: ScanMode.SCAN_MODE_LOW_LATENCY }),
});

/**
 * A missing or empty list falls back to the single prefix, so there is at least one entry.
 */
const prefixesOf = ({ namePrefix, namePrefixes }: BleDeviceRequest) =>
  namePrefixes?.length ? namePrefixes : [namePrefix];
/**
 * In lower case, so that a UUID spelled differently by the caller and the plugin still finds its
 * write mode.
 */
const characteristicKey = (service: string, characteristic: string) => `${service}/${characteristic}`.toLowerCase();
const isMacAddress = (id: string) => /^([\da-f]{2}:){5}[\da-f]{2}$/i.test(id);
/**
 * Takes only the bytes the view covers, not the whole buffer beneath it, and shares no memory with
 * the view.
 */
const copyOf = (view: DataView) => new Uint8Array(view.buffer, view.byteOffset, view.byteLength).slice();

/**
 * Keeps entries whose key is a decimal number of at most 16 bits: "76" becomes 76, while "0x4c"
 * and "65536" are dropped. With nothing left it gives undefined, not an empty map, and `overhear`
 * relies on that to go on listening.
 */
function manufacturerDataOf({ manufacturerData = {} }: ScanResult): ManufacturerData {
  const entries = Object.entries(manufacturerData)
    .filter(([company]) => /^\d+$/.test(company) && Number(company) <= 0xffff)
    .map(([company, view]) => [Number(company), copyOf(view)] as const);
  return entries.length > 0 ? new Map(entries) : undefined;
}

/**
 * Turns the app's requests into calls of the plugin's client. `connect` learns how each
 * characteristic is to be written, `write` looks that up and `disconnect` forgets it. Bytes that
 * the client delivers as views are handed on as copies.
 */
export class PhoneBleTransport implements BleTransport {
  private readonly client: BleClientInterface;
  private readonly smartCubePicker: SmartCubePicker;
  private readonly platform: string;
  /** On Android, whose picker would list every device around; the app then shows its own list. */
  readonly scanDevices?: NonNullable<BleTransport['scanDevices']>;
  /**
   * By device id, then by `characteristicKey`.
   */
  private readonly writeModes = new Map<string, Map<string, 'without-response' | 'response'>>();

  constructor(
    client: BleClientInterface = BleClient,
    smartCubePicker = unfilteredPicker(client),
    platform = Capacitor.getPlatform(),
  ) {
    this.client = client;
    this.smartCubePicker = smartCubePicker;
    this.platform = platform;
    // Left unset elsewhere, so that callers can tell by its presence whether there is a scan.
    if (platform === 'android') this.scanDevices = (request, onDevices) => this.scan(request, onDevices);
  }

  initialize(): Promise<void> {
    return this.client.initialize({ androidNeverForLocation: true });
  }

  /**
   * The labels go first, as the picker shows them. A device without a name gets the request's
   * single prefix instead. Manufacturer data is listened for only on request, and only where the
   * id is not already a MAC address; if none is heard, the choice comes back without it.
   */
  async requestDevice(request: BleDeviceRequest): Promise<BleDeviceChoice> {
    await this.client.setDisplayStrings(request.pickerLabels);
    const { deviceId, name } = await this.pick(request);
    const choice = { id: deviceId, name: name || request.namePrefix };
    if (!request.captureManufacturerData || isMacAddress(deviceId)) return choice;
    const manufacturerData = await this.overhear(choice, [...request.optionalServices]);
    return manufacturerData ? { ...choice, manufacturerData } : choice;
  }

  /**
   * One prefix can be filtered by the plugin itself. With several, Android uses the picker given
   * to the constructor, while other platforms list devices unfiltered, so the one chosen there may
   * fit none of the prefixes.
   */
  private pick(request: BleDeviceRequest): Promise<PickedDevice> {
    const namePrefixes = prefixesOf(request);
    const optionalServices = [...request.optionalServices];
    if (namePrefixes.length === 1) {
      const services = request.services?.length ? { services: [...request.services] } : {};
      return this.client.requestDevice({ namePrefix: namePrefixes[0]!, ...services, optionalServices });
    }
    return this.platform === 'android'
      ? this.smartCubePicker.requestDevice({ namePrefixes, ...request.pickerLabels })
      : this.client.requestDevice({ scanMode: ScanMode.SCAN_MODE_LOW_LATENCY, optionalServices });
  }

  /**
   * Calls back with the whole list so far whenever a device joins it. The first accepted
   * advertisement fixes a device's name and signal strength; later ones change nothing.
   */
  private async scan(request: BleDeviceRequest, onDevices: (devices: BleDevice[]) => void): Promise<BleStop> {
    const found = new Map<string, BleDevice>();
    const hear = (result: ScanResult) => {
      const { deviceId: id, name = result.localName } = result.device;
      // A nameless device is not noted in `found`, so a later advertisement with its name still
      // counts.
      if (!name || found.has(id) || !prefixesOf(request).some((prefix) => name.startsWith(prefix))) return;
      const manufacturerData = manufacturerDataOf(result);
      const { rssi } = result;
      found.set(id, { id, name, ...(rssi !== undefined && { rssi }), ...(manufacturerData && { manufacturerData }) });
      onDevices([...found.values()]);
    };
    // With duplicates, since a device's first advertisement may come without its name.
    await this.client.requestLEScan({ scanMode: ScanMode.SCAN_MODE_LOW_LATENCY, allowDuplicates: true }, hear);
    let stopped = false;
    return async () => {
      if (stopped) return;
      stopped = true;
      await this.client.stopLEScan();
    };
  }

  /** Never fails: most browsers cannot scan, and the caller has other ways to an address. */
  private async overhear({ id, name }: BleDeviceChoice, optionalServices: string[]): Promise<ManufacturerData> {
    let timer: ReturnType<typeof setTimeout> | undefined;
    let waiting = true;
    // Settled by whichever comes first: data from this device, the time running out or a refused
    // scan. Later calls of `end` have no effect.
    const data = await new Promise<ManufacturerData>((end) => {
      const onAdvertisement = (result: ScanResult) => {
        const heard = result.device.deviceId === id && manufacturerDataOf(result);
        if (heard) end(heard);
      };
      this.client.requestLEScan({ name, optionalServices, allowDuplicates: true }, onAdvertisement).then(
        () => {
          // Data may be heard before the start of the scan is confirmed; a timer set after that
          // would outlive the wait.
          if (waiting) timer = setTimeout(() => end(undefined), MANUFACTURER_SCAN_MS);
        },
        () => end(undefined),
      );
    });
    waiting = false;
    clearTimeout(timer);
    await this.client.stopLEScan().catch(() => {}); // it may never have started
    return data;
  }

  /**
   * Resolves only once the write modes are noted, so that a `write` after it finds them.
   */
  async connect(deviceId: string, onDisconnect: () => void): Promise<void> {
    await this.client.connect(deviceId, () => onDisconnect());
    const modes = (await this.getServices(deviceId)).flatMap((service) =>
      service.characteristics.map(({ uuid, properties }) => {
        // Where a characteristic offers both kinds, the write with response wins.
        const mode = properties.writeWithoutResponse && !properties.write ? 'without-response' : 'response';
        return [characteristicKey(service.uuid, uuid), mode] as const;
      }),
    );
    this.writeModes.set(deviceId, new Map(modes));
  }

  disconnect(deviceId: string): Promise<void> {
    this.writeModes.delete(deviceId);
    return this.client.disconnect(deviceId);
  }

  async getServices(deviceId: string): Promise<BleService[]> {
    return (await this.client.getServices(deviceId)).map((service) => ({
      uuid: service.uuid,
      characteristics: service.characteristics.map(({ uuid, properties }) => {
        const { notify, indicate, read, write, writeWithoutResponse } = properties;
        return { uuid, properties: { notify, indicate, read, write, writeWithoutResponse } };
      }),
    }));
  }

  getMtu(deviceId: string): Promise<number | undefined> {
    return this.client.getMtu(deviceId).catch(() => undefined); // browsers do not tell
  }

  async read(deviceId: string, service: string, characteristic: string): Promise<Uint8Array> {
    return copyOf(await this.client.read(deviceId, service, characteristic));
  }

  write(deviceId: string, service: string, characteristic: string, bytes: Uint8Array): Promise<void> {
    // The copy's buffer holds exactly these bytes. For a 20-byte view into a 1024-byte buffer,
    // `bytes.buffer` would pass on all 1024. A characteristic without a noted mode is written with
    // response.
    const value = new DataView(new Uint8Array(bytes).buffer);
    return this.writeModes.get(deviceId)?.get(characteristicKey(service, characteristic)) === 'without-response'
      ? this.client.writeWithoutResponse(deviceId, service, characteristic, value)
      : this.client.write(deviceId, service, characteristic, value);
  }

  async subscribe(
    deviceId: string,
    service: string,
    characteristic: string,
    onValue: (bytes: Uint8Array) => void,
  ): Promise<BleStop> {
    await this.client.startNotifications(deviceId, service, characteristic, (value) => onValue(copyOf(value)));
    let stopped = false;
    return async () => {
      // Only the first call reaches the plugin, so stopping again cannot end a later subscription
      // to the same characteristic.
      if (stopped) return;
      stopped = true;
      await this.client.stopNotifications(deviceId, service, characteristic);
    };
  }
}
