/** SHA-256 as in FIPS 180-4, for pages served without encryption: browsers keep their own from those. */

/** The first 32 bits of the fractional parts of a prime's roots, which are the standard's constants. */
function primeRoots(count: number, root: (prime: number) => number): Int32Array {
  const primes: number[] = [];
  for (let candidate = 2; primes.length < count; candidate++)
    if (primes.every((prime) => candidate % prime !== 0)) primes.push(candidate);
  // A double has bits enough for the whole part and the 32 taken here; storing cuts off the rest.
  // For the prime 2 the square root is 1.41421356…, and 0.41421356… × 2 ** 32 gives 1779033703, or
  // 0x6a09e667. Larger values wrap to negative ones with the same bits.
  return Int32Array.from(primes, (prime) => (root(prime) % 1) * 2 ** 32);
}

const roundConstants = primeRoots(64, Math.cbrt);
const firstState = primeRoots(8, Math.sqrt);

/** The rest of the text, a one bit, zeros, and the text's length in bits, in whole blocks. */
function lastBlocks(bytes: Uint8Array): Uint8Array {
  // `& ~63` rounds down to whole blocks: of 1000 bytes 960 are hashed in place and 40 are left for
  // here.
  const rest = bytes.subarray(bytes.length & ~63);
  // The 0x80 byte and the eight bytes of length need nine places, so 55 bytes just fill one block.
  const blocks = new Uint8Array(rest.length < 56 ? 64 : 128);
  blocks.set(rest);
  blocks[rest.length] = 0x80;
  // DataView writes the high byte first unless told otherwise, as the standard wants it.
  new DataView(blocks.buffer).setBigUint64(blocks.length - 8, 8n * BigInt(bytes.length));
  return blocks;
}

export function sha256(bytes: Uint8Array): Uint8Array {
  // A copy, since the rounds change it and the next call needs the first state again.
  const state = firstState.slice();
  const words = new Int32Array(64);

  // `end` must be a multiple of 64.
  function take(blocks: Uint8Array, end: number): void {
    for (let at = 0; at < end; at += 64) {
      for (let i = 0; i < 16; i++) {
        const byte = at + 4 * i;
        words[i] = (blocks[byte]! << 24) | (blocks[byte + 1]! << 16) | (blocks[byte + 2]! << 8) | blocks[byte + 3]!;
      }
      // Each word is made from four earlier ones, so the loop must go upwards.
      for (let i = 16; i < 64; i++) {
        const near = words[i - 2]!;
        const far = words[i - 15]!;
        // Two shifts that add up to 32 make one rotation to the right; the last shift of the three
        // is a plain one.
        const nearMix = ((near >>> 17) | (near << 15)) ^ ((near >>> 19) | (near << 13)) ^ (near >>> 10);
        const farMix = ((far >>> 7) | (far << 25)) ^ ((far >>> 18) | (far << 14)) ^ (far >>> 3);
        words[i] = (words[i - 16]! + farMix + words[i - 7]! + nearMix) | 0;
      }
      let [a, b, c, d] = [state[0]!, state[1]!, state[2]!, state[3]!];
      let [e, f, g, h] = [state[4]!, state[5]!, state[6]!, state[7]!];
      for (let i = 0; i < 64; i++) {
        const eMix = ((e >>> 6) | (e << 26)) ^ ((e >>> 11) | (e << 21)) ^ ((e >>> 25) | (e << 7));
        const aMix = ((a >>> 2) | (a << 30)) ^ ((a >>> 13) | (a << 19)) ^ ((a >>> 22) | (a << 10));
        // Five 32-bit terms stay far below 2 ** 53, so cutting the sum once at the end loses
        // nothing.
        const chosen = (h + eMix + ((e & f) ^ (~e & g)) + roundConstants[i]! + words[i]!) | 0;
        const majority = (a & b) ^ (a & c) ^ (b & c);
        // From the last to the first, so that each letter takes its neighbour's old value.
        h = g;
        g = f;
        f = e;
        e = (d + chosen) | 0;
        d = c;
        c = b;
        b = a;
        a = (chosen + aMix + majority) | 0;
      }
      // The Int32Array wraps each sum to 32 bits, and the result carries over into the next block.
      state[0]! += a;
      state[1]! += b;
      state[2]! += c;
      state[3]! += d;
      state[4]! += e;
      state[5]! += f;
      state[6]! += g;
      state[7]! += h;
    }
  }

  take(bytes, bytes.length & ~63);
  const last = lastBlocks(bytes);
  take(last, last.length);
  const digest = new DataView(new ArrayBuffer(32));
  for (const [i, word] of state.entries()) digest.setInt32(4 * i, word);
  return new Uint8Array(digest.buffer);
}
