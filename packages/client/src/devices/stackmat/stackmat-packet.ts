/** What a Stackmat timer sends several times a second: a letter for its state, the digits of its display, a checksum. */

export interface StackmatPacket {
  readonly state: string;
  readonly minutes: number;
  readonly seconds: number;
  readonly millis: number;
  readonly totalMs: number;
  /** What the last digit counts, in milliseconds. */
  readonly unit: 1 | 10;
}

export type StackmatPhase = 'unknown' | 'idle' | 'one-hand' | 'starting' | 'running' | 'stopped';

const stateCodes = new Set([...' IALRCS'].map((letter) => letter.charCodeAt(0)));
const ZERO = 48;

/** The characters from `start` to `end`: ten with thousandths, nine without. The last two only close the packet. */
export function parseStackmatPacket(
  chars: ArrayLike<number>,
  start = 0,
  end = chars.length,
): StackmatPacket | undefined {
  const length = end - start;
  if ((length !== 9 && length !== 10) || !stateCodes.has(chars[start]!)) return undefined;
  let sum = 0;
  let digits = 0;
  for (let i = start + 1; i < end - 3; i++) {
    const digit = chars[i]! - ZERO;
    if (digit < 0 || digit > 9) return undefined;
    sum += digit;
    digits = digits * 10 + digit;
  }
  if (chars[end - 3] !== sum + 64) return undefined;

  const unit = length === 10 ? 1 : 10;
  const display = digits * unit;
  const minutes = Math.floor(display / 100_000);
  const seconds = Math.floor(display / 1000) % 100;
  const millis = display % 1000;
  if (seconds > 59) return undefined;
  const totalMs = minutes * 60_000 + seconds * 1000 + millis;
  return { state: String.fromCharCode(chars[start]!), minutes, seconds, millis, totalMs, unit };
}

/** The phase that the letter alone stands for. */
export function stackmatPhaseFromPacket({ state, totalMs }: StackmatPacket, previous: StackmatPhase): StackmatPhase {
  if (state === 'S') return 'running';
  if (state === 'C') return 'starting';
  if (state === 'A' || state === 'L' || state === 'R') return 'one-hand';
  if (state === ' ' || state === 'I') return totalMs > 0 ? 'stopped' : 'idle';
  return previous;
}
