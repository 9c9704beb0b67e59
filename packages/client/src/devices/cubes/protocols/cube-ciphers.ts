/** A connection's cipher, made once from the build's material and the cube's address. */
import { AES_BLOCK, aesEcbDecrypt, aesEcbEncrypt, expandAes128Key } from '../../bluetooth/aes.ts';
import { type DeviceKeys, type KeyBases, requireDeviceKey } from '../../bluetooth/device-keys.ts';
import { decryptCubePacket, deriveCubeKeyBytes, encryptCubePacket } from '../../bluetooth/packet-cipher.ts';
import type { GanModel } from '../cube-models.ts';

export interface CubeCipher {
  encrypt(frame: Uint8Array): Uint8Array;
  /** Nothing for a packet whose length the cipher cannot have made. */
  decrypt(packet: Uint8Array): Uint8Array | undefined;
}

function createPacketCipher(bases: KeyBases, mac: Uint8Array): CubeCipher {
  // The expanded key and the starting vector depend on the address, and both are computed once and
  // reused for each packet.
  const keys = expandAes128Key(deriveCubeKeyBytes(bases.key, mac));
  const iv = deriveCubeKeyBytes(bases.iv, mac);
  return {
    encrypt: (frame) => encryptCubePacket(frame, keys, iv),
    // A packet shorter than one AES block of 16 bytes is refused before decryption.
    decrypt: (packet) => (packet.length < AES_BLOCK ? undefined : decryptCubePacket(packet, keys, iv)),
  };
}

const isAiCube = (name: string) => /^AiCube/i.test(name);

/** Before the generation is known: an AiCube may need either pair. */
export function requireSomeGanKey(keys: DeviceKeys, name: string): void {
  // An AiCube passes with its own pair alone; any other name needs the general one.
  // createGanCipher later asks for the pair that the model really takes.
  if (!(isAiCube(name) && keys.aiCube)) requireDeviceKey(keys, 'gan');
}

export function createGanCipher(keys: DeviceKeys, model: GanModel, mac: Uint8Array, name: string): CubeCipher {
  if (mac.length !== 6) throw new RangeError('GAN MAC must contain exactly 6 bytes.');
  // The name counts only for the second generation: an AiCube that speaks gan-v3 uses the same
  // pair as other cubes.
  return createPacketCipher(requireDeviceKey(keys, model === 'gan-v2' && isAiCube(name) ? 'aiCube' : 'gan'), mac);
}

export const createMoYu32Cipher = (bases: KeyBases, mac: Uint8Array): CubeCipher => createPacketCipher(bases, mac);

export function createQiYiCubeCipher(key: Uint8Array): CubeCipher {
  const keys = expandAes128Key(key);
  return {
    encrypt: (frame) => aesEcbEncrypt(frame, keys),
    // Whole blocks only: 32 bytes are decrypted, while 20 bytes or an empty packet give nothing.
    decrypt: (packet) => (packet.length === 0 || packet.length % AES_BLOCK ? undefined : aesEcbDecrypt(packet, keys)),
  };
}
