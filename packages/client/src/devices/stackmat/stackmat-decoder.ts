/**
 * From sound to packets: a serial line of 1200 baud, ten bits a character, as a microphone input hears it.
 *
 * The level at which the line rests is learned from the line itself, so either polarity of the cable decodes.
 * All of it works on one record made beforehand: only a packet allocates.
 */
import { parseStackmatPacket, type StackmatPacket } from './stackmat-packet.ts';

const BAUD = 1200;
const FRAME_BITS = 10;
const KEPT_CHARS = 12;
/** No character holds more than nine equal bits in a row. */
const RESTING_BITS = 10;
const SILENT_BITS = 100;
const FLOOR = 0.0001;

export function createStackmatDecoder(sampleRate: number) {
  const samplesPerBit = sampleRate / BAUD;
  return {
    sampleRate,
    samplesPerBit,
    /** Running mean of the squared sample. */
    power: 1,
    /** The slowest rate at which `power` and `noise` adapt. */
    agcRate: 0.001 / samplesPerBit,
    samplesSeen: 0,
    /** The normalised samples of the last sixth of a bit; nothing compares with NaN, so no edge is seen until it is full. */
    delay: new Float64Array(Math.max(1, Math.ceil(samplesPerBit / 6))).fill(Number.NaN),
    delayIdx: 0,
    level: 0,
    primed: false,
    /** Samples that have not become bits yet. */
    sinceEdge: 0,
    noise: 0,
    /** Smoothed peak, 0 to 1. */
    vu: 0,
    /** The bits of the character being framed, the oldest lowest. */
    frameBits: 0,
    frameLength: 0,
    chars: new Uint8Array(KEPT_CHARS),
    charCount: 0,
    idleLevel: 0,
    lastBit: 0,
    runLength: 0,
    signalPresent: false,
  };
}

export type StackmatDecoderState = ReturnType<typeof createStackmatDecoder>;

function pushChar(state: StackmatDecoderState, code: number): StackmatPacket | undefined {
  const { chars } = state;
  if (state.charCount === KEPT_CHARS) chars.copyWithin(0, 1, state.charCount--);
  chars[state.charCount++] = code;
  const end = state.charCount;
  for (let length = Math.min(10, end); length >= 9; length--) {
    const packet = parseStackmatPacket(chars, end - length, end);
    if (!packet) continue;
    state.charCount = 0;
    state.signalPresent = true;
    return packet;
  }
  return undefined;
}

export function pushStackmatBit(state: StackmatDecoderState, bit: number): StackmatPacket | undefined {
  state.runLength = bit === state.lastBit ? state.runLength + 1 : 1;
  state.lastBit = bit;
  if (state.runLength > RESTING_BITS) {
    state.idleLevel = bit;
    state.frameBits = state.frameLength = state.charCount = 0;
    if (state.runLength > SILENT_BITS) state.signalPresent = false;
    return undefined;
  }
  state.frameBits |= bit << state.frameLength++;
  if (state.frameLength < FRAME_BITS) return undefined;

  // A bit at the resting level reads as 1: the start bit is 0 and the stop bit 1.
  const frame = state.idleLevel === 1 ? state.frameBits : ~state.frameBits;
  if ((frame & 0x201) !== 0x200) {
    state.frameBits >>= 1;
    state.frameLength--;
    return undefined;
  }
  state.frameBits = state.frameLength = 0;
  return pushChar(state, (frame >> 1) & 0xff);
}

/** Takes one block of one channel, and gives the last packet that ended in it. */
export function decodeStackmatSamples(state: StackmatDecoderState, samples: Float32Array): StackmatPacket | undefined {
  const { samplesPerBit, delay } = state;
  let packet: StackmatPacket | undefined;
  let peak = 0;
  for (let i = 0; i < samples.length; i++) {
    // One sample that is no number would spoil the running means for good.
    const raw = Number.isFinite(samples[i]) ? samples[i]! : 0;
    peak = Math.max(peak, Math.abs(raw));
    const rate = Math.max(state.agcRate, 1 / ++state.samplesSeen);
    state.power = Math.max(FLOOR, state.power + (raw * raw - state.power) * rate);
    const sample = raw / Math.sqrt(state.power);
    const earlier = delay[state.delayIdx]!;
    delay[state.delayIdx] = sample;
    state.delayIdx = (state.delayIdx + 1) % delay.length;

    if (!state.primed && state.samplesSeen > delay.length && Math.abs(sample) > 0.5) {
      state.level = state.lastBit = state.idleLevel = sample > 0 ? 1 : 0;
      state.primed = true;
    }

    const side = 2 * state.level - 1;
    if ((earlier - sample) * side > 0.7 && Math.abs(sample - side) > 1.2 && state.sinceEdge > 0.6 * samplesPerBit) {
      for (let bits = Math.round(state.sinceEdge / samplesPerBit); bits > 0; bits--)
        packet = pushStackmatBit(state, state.level) ?? packet;
      state.level ^= 1;
      state.sinceEdge = 0;
    } else if (state.sinceEdge > 2 * samplesPerBit) {
      packet = pushStackmatBit(state, state.level) ?? packet;
      state.sinceEdge -= samplesPerBit;
    }
    state.sinceEdge++;

    if (state.runLength < RESTING_BITS) {
      const error = sample - (2 * state.level - 1);
      state.noise = Math.max(FLOOR, state.noise + (error * error - state.noise) * rate);
    } else if (state.runLength > SILENT_BITS) state.noise = 1;
  }
  state.vu = Math.min(1, 0.8 * state.vu + 0.2 * peak);
  return packet;
}
