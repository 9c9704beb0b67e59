/** The address of a Bluetooth device. Several protocols need it, and most platforms hide it. */

/** Colons and upper case; nothing for a text that is no address. */
export function normalizeMac(text: string | null | undefined): string | undefined {
  const trimmed = text?.trim() ?? '';
  return /^([\da-f]{2}[:-]){5}[\da-f]{2}$/i.test(trimmed) ? trimmed.replaceAll('-', ':').toUpperCase() : undefined;
}

/** In the order written; six zeros for a text that is no address. */
export function macToBytes(text: string | null | undefined): Uint8Array {
  const pairs = normalizeMac(text)?.split(':');
  return pairs ? Uint8Array.from(pairs, (pair) => Number.parseInt(pair, 16)) : new Uint8Array(6);
}

/** Where a maker's advertisement holds the address. */
export interface ManufacturerDataLayout {
  readonly brand: string;
  /** Company identifiers. */
  readonly cics: readonly number[];
  readonly layout: 'first6-reversed';
}

export const qiyiManufacturerDataLayout: ManufacturerDataLayout = {
  brand: 'qiyi',
  cics: [0x0504],
  layout: 'first6-reversed',
};

/** From an advertisement's data by company. */
export function macFromManufacturerData(
  data: ReadonlyMap<number, Uint8Array> | undefined,
  { cics }: ManufacturerDataLayout,
): string | undefined {
  const bytes = cics.map((company) => data?.get(company)).find((found) => found && found.length >= 6);
  const pairs = bytes && Array.from(bytes.subarray(0, 6), (byte) => byte.toString(16).padStart(2, '0'));
  return normalizeMac(pairs?.reverse().join(':'));
}
