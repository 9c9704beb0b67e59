/*
 * Checks the frame primitives against sources outside them: published check values, Node's own
 * AES, and small frames worked out by hand. Random keys and packets go both ways, so that
 * enciphering and deciphering are each tied to the same expected bytes.
 */
import { createCipheriv, randomBytes } from 'node:crypto';
import { expect, test } from 'vitest';
import { aesDecryptBlock, aesEcbDecrypt, aesEcbEncrypt, aesEncryptBlock, expandAes128Key } from './aes.ts';
import { readBits, readPackedGyro } from './bit-fields.ts';
import { crc16Ccitt, crc16Modbus } from './checksums.ts';
import { decryptCubePacket, deriveCubeKeyBytes, encryptCubePacket } from './packet-cipher.ts';

const hex = (digits: string) => new Uint8Array(Buffer.from(digits, 'hex'));
const random = (length: number) => new Uint8Array(randomBytes(length));
/**
 * `final` is not called, so no padding block is added and whole blocks give output of equal
 * length.
 */
const nodeAes = (mode: string, key: Uint8Array, iv: Uint8Array | null, bytes: Uint8Array) =>
  new Uint8Array(createCipheriv(`aes-128-${mode}`, key, iv).update(bytes));

test('the checksums give the check values of their catalogue', () => {
  const digits = new TextEncoder().encode('123456789');
  expect([crc16Ccitt(digits), crc16Modbus(digits)]).toEqual([0x29b1, 0x4b37]);
});

test('AES gives the example of its standard, and what Node gives', () => {
  const keys = expandAes128Key(hex('000102030405060708090a0b0c0d0e0f'));
  const [plain, secret] = [hex('00112233445566778899aabbccddeeff'), hex('69c4e0d86a7b0430d8cdb78070b4c55a')];
  expect([aesEncryptBlock(plain, keys), aesDecryptBlock(secret, keys)]).toEqual([secret, plain]);

  const [key, blocks] = [random(16), random(1600)];
  const expected = nodeAes('ecb', key, null, blocks);
  expect(aesEcbEncrypt(blocks, expandAes128Key(key))).toEqual(expected);
  expect(aesEcbDecrypt(expected, expandAes128Key(key))).toEqual(blocks);
});

// One block, two that overlap by 15 and by 12 bytes, and two that just touch.
test.each([16, 17, 20, 32])('a packet of %i bytes is enciphered head first and comes back', (length) => {
  const [key, iv, packet] = [random(16), random(16), random(length)];
  const expected = packet.slice();
  // At length 16 head and tail are the same block; the set keeps it from being enciphered twice.
  for (const start of new Set([0, length - 16])) {
    // The tail is read from `expected`, so it takes in head bytes already enciphered. Each block
    // starts from the IV afresh, and deciphering has to undo the tail first.
    expected.set(nodeAes('cbc', key, iv, expected.subarray(start, start + 16)), start);
  }
  expect(encryptCubePacket(packet, expandAes128Key(key), iv)).toEqual(expected);
  expect(decryptCubePacket(expected, expandAes128Key(key), iv)).toEqual(packet);
});

test('the address is added backwards, modulo 255', () => {
  // The last address byte meets the first key byte: f0 + 0f is 255, which becomes 00, and f0 + 20
  // is 272, which becomes 11. Bytes after the sixth stay, even ff.
  expect(deriveCubeKeyBytes(hex('f0f0010203ff07ff'), hex('00010101200f'))).toEqual(hex('00110203040007ff'));
});

test('bit fields stay unsigned and inside the frame', () => {
  const bytes = hex('ffffffff01');
  // The frame has 40 bits, so two bits from 39 run past its end and give 0.
  expect([readBits(bytes, 0, 32), readBits(bytes, 39, 1), readBits(bytes, 39, 2)]).toEqual([0xffffffff, 1, 0]);
  // The word 8000 is a sign bit with magnitude 0, hence `-0`, which `toEqual` tells from 0.
  expect(readPackedGyro(hex('08000ffff7fff0000f70'), 4, 68)).toEqual({
    quaternion: { w: -0, x: -1, y: 1, z: 0 },
    velocity: { x: -7, y: 7, z: 0 },
  });
});
