/**
 * AES-128 as in FIPS-197. The browser's own cipher answers by a promise and knows no bare blocks, while a device's
 * frames must be read in the order, and at the moment, of their arrival.
 */

export const AES_BLOCK = 16;
const ROUNDS = 10;

/** Times x in GF(2⁸). */
const double = (byte: number) => ((byte << 1) ^ (byte & 0x80 ? 0x1b : 0)) & 0xff;

const sBox = new Uint8Array(256);
const inverseSBox = new Uint8Array(256);
{
  // The powers of x + 1 are all elements but 0, so the inverse of one is as far from the end as it is from the start.
  const powers = new Uint8Array(256).fill(1);
  for (let n = 1; n < 256; n++) powers[n] = powers[n - 1]! ^ double(powers[n - 1]!);
  sBox[0] = 0x63;
  for (let n = 0; n < 255; n++) {
    const inverse = powers[255 - n]!;
    const spread = inverse ^ (inverse << 1) ^ (inverse << 2) ^ (inverse << 3) ^ (inverse << 4);
    sBox[powers[n]!] = spread ^ (spread >> 8) ^ 0x63;
  }
  for (let byte = 0; byte < 256; byte++) inverseSBox[sBox[byte]!] = byte;
}

/** The eleven round keys, 176 bytes. */
export function expandAes128Key(key: Uint8Array): Uint8Array {
  const keys = new Uint8Array(AES_BLOCK * (ROUNDS + 1));
  keys.set(key.subarray(0, AES_BLOCK));
  for (let start = AES_BLOCK, constant = 1; start < keys.length; start += AES_BLOCK, constant = double(constant)) {
    for (let row = 0; row < 4; row++)
      keys[start + row] = keys[start + row - 16]! ^ sBox[keys[start - 4 + ((row + 1) & 3)]!]!;
    keys[start]! ^= constant;
    for (let at = start + 4; at < start + AES_BLOCK; at++) keys[at] = keys[at - 16]! ^ keys[at - 4]!;
  }
  return keys;
}

function addRoundKey(state: Uint8Array, keys: Uint8Array, round: number): void {
  for (let at = 0; at < AES_BLOCK; at++) state[at]! ^= keys[round * AES_BLOCK + at]!;
}

const before = new Uint8Array(AES_BLOCK);

/** Taking every 5th byte shifts the rows to the left, every 13th back. */
function substituteAndShift(state: Uint8Array, box: Uint8Array, stride: 5 | 13): void {
  before.set(state);
  for (let at = 0; at < AES_BLOCK; at++) state[at] = box[before[(at * stride) & 15]!]!;
}

function mixColumns(state: Uint8Array): void {
  for (let top = 0; top < AES_BLOCK; top += 4) {
    const first = state[top]!;
    const sum = first ^ state[top + 1]! ^ state[top + 2]! ^ state[top + 3]!;
    for (let at = top; at < top + 3; at++) state[at]! ^= sum ^ double(state[at]! ^ state[at + 1]!);
    state[top + 3]! ^= sum ^ double(state[top + 3]! ^ first);
  }
}

/** The inverse matrix is the matrix itself times one with 5 on the diagonal and 4 two rows away. */
function unmixColumns(state: Uint8Array): void {
  for (let top = 0; top < AES_BLOCK; top += 4) {
    for (let at = top; at < top + 2; at++) {
      const fourfold = double(double(state[at]! ^ state[at + 2]!));
      state[at]! ^= fourfold;
      state[at + 2]! ^= fourfold;
    }
  }
  mixColumns(state);
}

export function aesEncryptBlock(block: Uint8Array, keys: Uint8Array): Uint8Array {
  const state = new Uint8Array(block);
  addRoundKey(state, keys, 0);
  for (let round = 1; round <= ROUNDS; round++) {
    substituteAndShift(state, sBox, 5);
    if (round < ROUNDS) mixColumns(state);
    addRoundKey(state, keys, round);
  }
  return state;
}

export function aesDecryptBlock(block: Uint8Array, keys: Uint8Array): Uint8Array {
  const state = new Uint8Array(block);
  addRoundKey(state, keys, ROUNDS);
  for (let round = ROUNDS - 1; round >= 0; round--) {
    substituteAndShift(state, inverseSBox, 13);
    addRoundKey(state, keys, round);
    if (round > 0) unmixColumns(state);
  }
  return state;
}

const blockByBlock = (cipher: typeof aesEncryptBlock) => (bytes: Uint8Array, keys: Uint8Array) => {
  const result = new Uint8Array(bytes.length);
  for (let start = 0; start + AES_BLOCK <= bytes.length; start += AES_BLOCK) {
    result.set(cipher(bytes.subarray(start, start + AES_BLOCK), keys), start);
  }
  return result;
};

export const aesEcbEncrypt = blockByBlock(aesEncryptBlock);
export const aesEcbDecrypt = blockByBlock(aesDecryptBlock);
