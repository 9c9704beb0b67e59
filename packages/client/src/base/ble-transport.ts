/**
 * The host's Bluetooth LE central, through which smart cubes, timers and the embedded pages reach a device.
 * Bytes that cross it are the receiver's own copy.
 */

export interface BlePickerLabels {
  scanning: string;
  cancel: string;
  availableDevices: string;
  noDeviceFound: string;
}

export interface BleDeviceRequest {
  namePrefix: string;
  /** Replaces `namePrefix` as the filter unless it is empty. */
  namePrefixes?: readonly string[];
  services?: readonly string[];
  optionalServices: readonly string[];
  pickerLabels: BlePickerLabels;
  /** Listens to the chosen device for a moment: where its address is hidden, its advertisement may tell it. */
  captureManufacturerData?: boolean;
}

export interface BleDeviceChoice {
  id: string;
  name: string;
  /** By company id. */
  manufacturerData?: ReadonlyMap<number, Uint8Array>;
}

export interface BleDevice extends BleDeviceChoice {
  rssi?: number;
  macAddress?: string;
}

export interface BleCharacteristic {
  uuid: string;
  properties: Record<'notify' | 'indicate' | 'read' | 'write' | 'writeWithoutResponse', boolean>;
}

export interface BleService {
  uuid: string;
  characteristics: BleCharacteristic[];
}

/** Ends notifications or a scan; only its first call does anything. */
export type BleStop = () => Promise<void>;

export interface BleTransport {
  initialize(): Promise<void>;
  /** Fails with the platform's own error when the person cancels. */
  requestDevice(request: BleDeviceRequest): Promise<BleDeviceChoice>;
  connect(deviceId: string, onDisconnect: () => void): Promise<void>;
  disconnect(deviceId: string): Promise<void>;
  getServices(deviceId: string): Promise<BleService[]>;
  /** Nothing where the platform does not tell. */
  getMtu(deviceId: string): Promise<number | undefined>;
  read(deviceId: string, service: string, characteristic: string): Promise<Uint8Array>;
  write(deviceId: string, service: string, characteristic: string, bytes: Uint8Array): Promise<void>;
  subscribe(
    deviceId: string,
    service: string,
    characteristic: string,
    onValue: (bytes: Uint8Array) => void,
  ): Promise<BleStop>;
  /** A live list in place of the picker; each report holds all devices found so far. */
  scanDevices?(request: BleDeviceRequest, onDevices: (devices: BleDevice[]) => void): Promise<BleStop>;
  getDeviceMac?(deviceId: string): Promise<string | undefined>;
}
