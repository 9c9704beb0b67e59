/** The cipher of several makers' cubes: the first and the last 16 bytes of a packet, which may overlap, each under one IV. */
import { AES_BLOCK, aesDecryptBlock, aesEncryptBlock } from './aes.ts';

/** Where the blocks start, in the order of encryption. */
function blockStarts({ length }: Uint8Array): number[] {
  if (length < AES_BLOCK) throw new RangeError('A cube packet has at least 16 bytes.');
  return length > AES_BLOCK ? [0, length - AES_BLOCK] : [0];
}

function mixIn(block: Uint8Array, iv: Uint8Array): Uint8Array {
  for (let at = 0; at < AES_BLOCK; at++) block[at]! ^= iv[at]!;
  return block;
}

export function encryptCubePacket(packet: Uint8Array, keys: Uint8Array, iv: Uint8Array): Uint8Array {
  const result = new Uint8Array(packet);
  for (const start of blockStarts(packet)) {
    result.set(aesEncryptBlock(mixIn(result.slice(start, start + AES_BLOCK), iv), keys), start);
  }
  return result;
}

export function decryptCubePacket(packet: Uint8Array, keys: Uint8Array, iv: Uint8Array): Uint8Array {
  const result = new Uint8Array(packet);
  for (const start of blockStarts(packet).reverse()) {
    result.set(mixIn(aesDecryptBlock(result.slice(start, start + AES_BLOCK), keys), iv), start);
  }
  return result;
}

/** A cube's own key or IV. The firmware adds modulo 255, not 256. */
export const deriveCubeKeyBytes = (base: Uint8Array, mac: Uint8Array): Uint8Array =>
  base.map((byte, at) => (at < 6 ? (byte + (mac[5 - at] ?? 0)) % 255 : byte));
