/** What the Tools page may ask of the phone's Bluetooth, and within which limits. */
import type { BleDeviceRequest } from '../../../base/ble-transport.ts';
import { asRecord, isText, isWholeNumberIn } from '../../../base/value-checks.ts';

interface OfCharacteristic {
  readonly service: string;
  readonly characteristic: string;
}

/**
 * `service` occurs just in the operations on a characteristic. The session tells the two kinds
 * apart by it.
 */
export type SurfaceBleRequest = { readonly id: number } & (
  | { readonly op: 'pick'; readonly options: BleDeviceRequest }
  | { readonly op: 'connect' | 'services' | 'disconnect' }
  | ({ readonly op: 'read' | 'subscribe' | 'unsubscribe' } & OfCharacteristic)
  | ({ readonly op: 'write'; readonly bytes: readonly number[] } & OfCharacteristic)
);

/**
 * Takes the full 128-bit form in either case; a short one such as `2a19` fails.
 */
export const isBleUuid = (value: unknown): value is string =>
  isText(value) && /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i.test(value);

const isTextUpTo = (value: unknown, maxLength: number): boolean => isText(value) && value.length <= maxLength;

/** Copied, since a list that came by message may have holes, which `every` skips. */
const isListOf = (value: unknown, maxLength: number, isEntry: (entry: unknown) => boolean): boolean =>
  Array.isArray(value) && value.length <= maxLength && [...value].every(isEntry);

const isShortTextList = (value: unknown): boolean => isListOf(value, 64, (entry) => isTextUpTo(entry, 128));

/**
 * The lists may be left out and then count as empty, but a `null` one fails, since defaults
 * replace undefined only.
 */
function parsePickOptions(value: unknown): BleDeviceRequest | undefined {
  const options = asRecord(value);
  const { namePrefix, namePrefixes = [], services = [], optionalServices = [], captureManufacturerData } = options;
  const { availableDevices, cancel, noDeviceFound, scanning } = asRecord(options.pickerLabels);
  const isValid =
    captureManufacturerData === true &&
    isTextUpTo(namePrefix, 128) &&
    isShortTextList(namePrefixes) &&
    [services, optionalServices].every((list) => isListOf(list, 64, isBleUuid)) &&
    [availableDevices, cancel, noDeviceFound, scanning].every((label) => isTextUpTo(label, 200));
  // `optionalServices` goes out as a list even if none was sent. The other two stay as they came,
  // so they may be absent.
  return isValid ? ({ ...options, optionalServices } as BleDeviceRequest) : undefined;
}

/**
 * Undefined means that the request fits no case; `receive` then drops it without an answer.
 */
export function parseBleProxyRequest(data: unknown): SurfaceBleRequest | undefined {
  const { id, op, service, characteristic, bytes, options: givenOptions } = asRecord(data);
  if (!isWholeNumberIn(id, 1)) return undefined;
  if (op === 'connect' || op === 'services' || op === 'disconnect') return { id, op };
  if (op === 'pick') {
    const options = parsePickOptions(givenOptions);
    return options && { id, op, options };
  }
  // The operations that name no characteristic have to return above, since this check would turn
  // them down.
  if (!isBleUuid(service) || !isBleUuid(characteristic)) return undefined;
  if (op === 'read' || op === 'subscribe' || op === 'unsubscribe') return { id, op, service, characteristic };
  // An empty list passes. The range matters because `Uint8Array.from` in the session would wrap
  // 256 to 0 without an error.
  const isWrite = op === 'write' && isListOf(bytes, 512, (byte) => isWholeNumberIn(byte, 0, 255));
  return isWrite ? { id, op, service, characteristic, bytes: bytes as number[] } : undefined;
}
