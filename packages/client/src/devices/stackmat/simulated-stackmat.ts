/** A Stackmat timer for tests and measurements: the packets of a true clock, and the sound that they make. */

export const PACKET_MS = 125;
const BITS_A_PACKET = (1200 * PACKET_MS) / 1000;

/** What one eighth of a second carries: a letter and the display, or nothing. */
export type Reading = readonly [letter: string, ms: number] | undefined;

export const repeated = (count: number, reading: Reading): Reading[] => Array.from({ length: count }, () => reading);

export const runningTo = (ms: number, letter: string): Reading[] =>
  Array.from({ length: Math.ceil((ms - 30) / PACKET_MS) }, (_, i) => [letter, 30 + i * PACKET_MS]);

/** From a reset timer to the result on its display. */
export const solveReadings = (ms: number, running = 'S', stopped = ' '): Reading[] => [
  ...repeated(4, ['I', 0]),
  ...repeated(2, ['L', 0]),
  ...repeated(3, ['C', 0]),
  ...runningTo(ms, running),
  ...repeated(8, [stopped, ms]),
];

export function packetChars(letter: string, ms: number, unit: 1 | 10 = 1): number[] {
  const display = Math.floor(ms / 60_000) * 100_000 + (ms % 60_000);
  const digits = [...String(display).padStart(6, '0')].slice(0, unit === 1 ? 6 : 5).map(Number);
  const sum = digits.reduce((total, digit) => total + digit);
  return [letter.charCodeAt(0), ...digits.map((digit) => 48 + digit), 64 + sum, 10, 13];
}

export interface Line {
  sampleRate?: number;
  unit?: 1 | 10;
  /** Of the resting line; negative for a cable of the other polarity. */
  level?: number;
  /** Added to each sample. */
  noise?: () => number;
}

export function stackmatSound(readings: readonly Reading[], line: Line = {}): Float32Array {
  const { sampleRate = 44_100, unit = 1, level = 0.5, noise = () => 0 } = line;
  const frame = (code: number) => Array.from({ length: 10 }, (_, i) => ((0x200 | (code << 1)) >> i) & 1);
  const bits = readings.flatMap((reading) => {
    const sent = reading ? packetChars(...reading, unit).flatMap(frame) : [];
    return [...new Array<number>(BITS_A_PACKET - sent.length).fill(1), ...sent];
  });
  const length = Math.floor(((bits.length + 20) * sampleRate) / 1200);
  return Float32Array.from(
    { length },
    (_, i) => (bits[Math.floor((i * 1200) / sampleRate)] === 0 ? -level : level) + noise(),
  );
}
