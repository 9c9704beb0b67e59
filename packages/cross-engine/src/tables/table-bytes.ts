/** Unpacking a table file and making sure of it: a wrong cell would give wrong lengths without any error. */
import { SOLVER_TABLE_BYTES, type TableName, tableDigest } from './catalogue.ts';
import { sha256 } from './sha256.ts';

export type Bytes = Uint8Array<ArrayBuffer>;

/** Some hosts and web views hand over a `.gz` file already unpacked. */
export async function unpacked(bytes: Bytes): Promise<Bytes> {
  if (bytes[0] !== 0x1f || bytes[1] !== 0x8b) return bytes;
  const stream = new Response(bytes).body!.pipeThrough(new DecompressionStream('gzip'));
  return new Uint8Array(await new Response(stream).arrayBuffer());
}

export async function verified(name: TableName, bytes: Bytes): Promise<Bytes> {
  const title = name === 'pt_cross_C4E0' ? 'XCross' : name;
  if (bytes.length !== SOLVER_TABLE_BYTES[name]) throw new Error(`${title} table size mismatch`);
  const { subtle } = crypto;
  const digest = subtle ? new Uint8Array(await subtle.digest('SHA-256', bytes)) : sha256(bytes);
  const hex = Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('');
  if (hex !== tableDigest(name)) throw new Error(`${title} table checksum mismatch`);
  return bytes;
}

export const tableUrl = (base: string, name: TableName, query: string): string =>
  `${base}/${name}.bin.gz${query && `?${query}`}`;

/** Android's packaging unpacks the app's own `.gz` files and drops their ending. */
async function fetchPackedOrPlain(url: string): Promise<Response> {
  const packed = await fetch(url);
  if (packed.status !== 404) return packed;
  const plain = await fetch(url.replace(/\.gz(?=\?|$)/, ''));
  return plain.ok ? plain : packed;
}

export async function fetchTable(url: string): Promise<Bytes> {
  const response = await fetchPackedOrPlain(url);
  if (!response.ok) throw new Error(`fetch ${url}: ${response.status}`);
  const body = new Uint8Array(await response.arrayBuffer());
  return new URL(url, globalThis.location?.href).pathname.endsWith('.gz') ? unpacked(body) : body;
}
