/** The two 16-bit checksums that Bluetooth timers and cubes put behind their frames. */

/** CRC-16/CCITT-FALSE. */
export function crc16Ccitt(bytes: Uint8Array): number {
  let register = 0xffff;
  for (const byte of bytes) {
    register ^= byte << 8;
    for (let bit = 0; bit < 8; bit++) register = ((register << 1) ^ (register & 0x8000 ? 0x1021 : 0)) & 0xffff;
  }
  return register;
}

/** CRC-16/MODBUS. Over a message followed by its checksum, low byte first, it is 0. */
export function crc16Modbus(bytes: Uint8Array): number {
  let register = 0xffff;
  for (const byte of bytes) {
    register ^= byte;
    for (let bit = 0; bit < 8; bit++) register = (register >> 1) ^ (register & 1 ? 0xa001 : 0);
  }
  return register;
}
