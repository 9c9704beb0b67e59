/** A cube's key is made from its Bluetooth address, which iPhones and browsers hide. These are the ways to it. */
import type { BleDevice } from '../../base/ble-transport.ts';
import { macToBytes } from '../bluetooth/mac-address.ts';
import type { SmartCubeDriverCallbacks } from './smart-cube-driver.ts';

export const MAC_REQUIRED = 'Cube MAC address required';

/**
 * Every id whose low byte is 0x01, from 0x0001 and 0x0101 up to 0xff01; the high byte may be
 * anything.
 */
export const GAN_COMPANY_IDS: readonly number[] = Array.from({ length: 256 }, (_, high) => (high << 8) | 0x01);

/**
 * Text that is no address arrives as six zeros; turning that into undefined lets the next source
 * have its turn.
 */
const unlessZero = (mac: Uint8Array) => (mac.some((byte) => byte !== 0) ? mac : undefined);
const macOfText = (text = '') => unlessZero(macToBytes(text));
/**
 * Takes the last six of at most nine bytes, backwards: of nine bytes those at 8 down to 3, of six
 * bytes all.
 */
const macOfRun = (run: Uint8Array) => (run.length < 6 ? undefined : unlessZero(run.subarray(0, 9).slice(-6).reverse()));

/** Of the payload under one company id, or of a whole advertisement. */
export function ganMacFromManufacturerData(
  bytes: Uint8Array,
  form: 'manufacturer-data' | 'full-ad' = 'manufacturer-data',
): Uint8Array | undefined {
  if (form === 'manufacturer-data') {
    if (bytes.length >= 8 && bytes[0] === 0x01) return macOfRun(bytes.subarray(2));
    return bytes.length <= 9 ? macOfRun(bytes) : undefined;
  }
  // Each length byte counts what follows it, not itself: a 2 at position 0 puts the next record at
  // 3. A zero length or the end of the data stops the walk.
  for (let start = 0; bytes[start]; ) {
    const end = start + 1 + bytes[start]!;
    if (end > bytes.length) break;
    const mac = bytes[start + 1] === 0xff && bytes[start + 2] === 0x01 && macOfRun(bytes.subarray(start + 4, end));
    if (mac) return mac;
    start = end;
  }
  return undefined;
}

function advertisedGanMac({ manufacturerData, name }: BleDevice): Uint8Array | undefined {
  for (const company of GAN_COMPANY_IDS) {
    const payload = manufacturerData?.get(company);
    const mac = payload && ganMacFromManufacturerData(payload);
    if (mac) return mac;
  }
  // The \B keeps a colon from following the last pair: "A1B2C3D4E5F6" becomes "A1:B2:C3:D4:E5:F6".
  return macOfText(name.match(/[\da-f]{12}$/i)?.[0].replace(/..\B/g, '$&:'));
}

export async function resolveCubeMac(
  device: BleDevice,
  brand: 'gan' | 'moyu32',
  onNeedMac: SmartCubeDriverCallbacks['onNeedMac'],
): Promise<Uint8Array> {
  // The person is asked last, and only if no other source gave an address.
  const mac =
    macOfText(device.macAddress) ??
    macOfText(device.id) ??
    (brand === 'gan' ? advertisedGanMac(device) : undefined) ??
    macOfText(await onNeedMac(device.name));
  if (!mac) throw new Error(MAC_REQUIRED);
  return mac;
}
