/*
 * Plays simulated Stackmat sound into the real source through stubbed browser globals and compares
 * the events that come out. The plugged helper builds the fake microphone; a test connects the
 * source first and then plays readings, because sound played while no audio callback is set goes
 * nowhere. Events gather in heard as short strings. The packet parser is also tested alone, in a
 * round trip with the simulator's encoder, so the two must agree on the format.
 */
import { afterEach, expect, test, vi } from 'vitest';
import {
  type Line,
  packetChars,
  type Reading,
  repeated,
  runningTo,
  solveReadings,
  stackmatSound,
} from './simulated-stackmat.ts';
import { parseStackmatPacket } from './stackmat-packet.ts';
import { stackmatHealth } from './stackmat-snapshot.ts';
import { createStackmatSource } from './stackmat-source.ts';

// The fake navigator, localStorage and AudioContext are global, so without this they would leak
// into the next test.
afterEach(() => void vi.unstubAllGlobals());

/**
 * Noise that is the same on every run, since the seed is fixed. The seed stays between 1 and 2^31
 * - 2, which keeps each sample within plus or minus level.
 */
function hiss(level: number): () => number {
  let seed = 11;
  return () => {
    // The product stays near 10^14 at most, below 2^53, so the arithmetic is exact. From 11 the
    // first step gives 530,981.
    seed = (seed * 48_271) % 2_147_483_647;
    return level * (seed / 2 ** 30 - 1);
  };
}

/** A source at a microphone into which the test plays. */
function plugged(line: Line = {}, stored = '') {
  // A real EventTarget, so that a test can dispatch 'ended' as for an input that goes away. The
  // stop spy counts how often the microphone was released.
  const track = Object.assign(new EventTarget(), { stop: vi.fn() });
  const getUserMedia = vi.fn(async (_: unknown) => ({ getTracks: () => [track] }));
  // One object plays every audio node. connect returns it so that calls can be chained, and a
  // callback set on the processor is therefore the one that play finds.
  const node = {
    connect: () => node,
    disconnect() {},
    gain: {},
    onaudioprocess: null as ((_: unknown) => void) | null,
  };
  // Answers any key with the stored text, which serves as the remembered input device.
  const storage = { getItem: () => stored, setItem: vi.fn() };
  vi.stubGlobal('localStorage', storage);
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } });
  vi.stubGlobal(
    'AudioContext',
    class {
      sampleRate = line.sampleRate ?? 44_100;
      state = 'running';
      createMediaStreamSource = () => node;
      createScriptProcessor = () => node;
      createGain = () => node;
      close = async () => {};
    },
  );
  const source = createStackmatSource();
  const heard: string[] = [];
  // Joins the values of an event with spaces, so a stop reads "STOPPED 2340" and an event without
  // a time just "IDLE".
  source.subscribe((event) => heard.push(Object.values(event).join(' ')));
  function play(readings: readonly Reading[]): void {
    const sound = stackmatSound(readings, line);
    // Sound arrives in blocks of 1024 samples, about 23 ms at 44.1 kHz, and the last may be
    // shorter. A packet can straddle two blocks, so the decoder has to carry its state across
    // calls.
    for (let at = 0; at < sound.length; at += 1024)
      node.onaudioprocess?.({ inputBuffer: { getChannelData: () => sound.subarray(at, at + 1024) } });
  }
  return { source, heard, play, track, getUserMedia, storage };
}

const codes = (text: string) => [...text].map((char) => char.charCodeAt(0));

// The check character is 64 plus the sum of the digits: 7 + 4 + 5 = 16 gives 80, which is P. Five
// digits mean hundredths, six mean thousandths. The refused rows each break one rule: 60 seconds,
// a wrong check character, an unknown letter, a colon in place of a digit, and too few digits.
test.each([
  [' 00745P\n\r', { minutes: 0, seconds: 7, millis: 450, totalMs: 7450, unit: 10, state: ' ' }],
  ['S159023T\n\r', { minutes: 1, seconds: 59, millis: 23, totalMs: 119_023, unit: 1, state: 'S' }],
  ['I060000F\n\r', undefined],
  ['I000000A\n\r', undefined],
  ['X000000@\n\r', undefined],
  ['I00000:J\n\r', undefined],
  ['I0000@\n\r', undefined],
])('the packet %j', (text, packet) => {
  expect(parseStackmatPacket(codes(text))).toEqual(packet);
  if (packet) expect(packetChars(packet.state, packet.totalMs, packet.unit as 1 | 10)).toEqual(codes(text));
});

test.each<[string, Line]>([
  ['a clean line', {}],
  ['the other polarity at 48 kHz', { level: -0.5, sampleRate: 48_000 }],
  ['hundredths', { unit: 10 }],
  ['a faint line', { level: 0.02, sampleRate: 16_000 }],
  ['a noisy line', { noise: hiss(0.2) }],
])('a solve over %s', async (_, line) => {
  const { source, heard, play } = plugged(line);
  await source.connect();
  // 2340 is a multiple of 10, so the line in hundredths can show the same result as the others.
  play(solveReadings(2340));
  expect(heard).toEqual(['IDLE', 'HANDS_ON', 'GET_SET', 'RUNNING', 'STOPPED 2340']);
  expect(source.snapshot()).toMatchObject({ phase: 'stopped', ms: 2340, unit: line.unit ?? 1, signalPresent: true });
});

const zero = repeated(3, ['I', 0]);
const gap = (packets: number) => repeated(packets, undefined);

// RUNNING stands bare where the letter S announced the run, and carries a time where only the
// moving digits gave it away: blank letters going from 0 to 30 give "RUNNING 30". The gaps lie on
// both sides of the time limit: a run outlives 16 lost packets, but 40 end it with DISCONNECT. At
// rest the same loss is not reported.
test.each<[string, Reading[], string]>([
  ['a result that was there before', repeated(6, [' ', 9000]), 'STOPPED 9000'],
  ['such a result under the letter for running', [...repeated(5, ['S', 900]), ['I', 900]], 'RUNNING,IDLE,STOPPED 900'],
  ['a result made while nobody listened', [...zero, ...gap(9), ...repeated(5, [' ', 9000])], 'IDLE,STOPPED 9000'],
  ['a stop by its letter, at once', [...zero, ...runningTo(400, 'S'), [' ', 400]], 'IDLE,RUNNING,STOPPED 400'],
  [
    'a run under a letter that means stopped, whose result shows under any',
    [...zero, ...runningTo(900, ' '), ...repeated(5, ['S', 900]), ['C', 900], ['S', 900], ['I', 900], ...zero],
    'IDLE,RUNNING 30,STOPPED 900,IDLE',
  ],
  [
    'such a run after one packet that says running',
    [...zero, ['S', 0], ...runningTo(900, ' '), ...repeated(3, [' ', 900])],
    'IDLE,RUNNING,STOPPED 900',
  ],
  [
    'such a run with doubled and lost packets, and a hand on a pad',
    [...zero, [' ', 30], [' ', 30], ['L', 280], ...gap(4), [' ', 900], [' ', 900], ...repeated(3, [' ', 1011])],
    'IDLE,RUNNING 30,RUNNING 900,STOPPED 1011',
  ],
  [
    'such a run joined halfway',
    [...runningTo(5500, ' ').slice(-4), ...repeated(3, [' ', 5500])],
    'STOPPED 5030,RUNNING 5280,STOPPED 5500',
  ],
  ['such a run that is reset', [...zero, ...runningTo(500, ' '), ...zero], 'IDLE,RUNNING 30,IDLE'],
  ['digits that changed places', [[' ', 9012], [' ', 9021], ...repeated(4, [' ', 9012])], 'STOPPED 9012'],
  ['a stop during a short gap', [...zero, ['S', 30], ...gap(16), [' ', 1500]], 'IDLE,RUNNING,STOPPED 1500'],
  ['a cable pulled during a run', [...zero, ['S', 30], ...gap(40)], 'IDLE,RUNNING,DISCONNECT'],
  [
    'a result found after a lost run',
    [...zero, [' ', 30], ...gap(40), ...repeated(4, [' ', 4000])],
    'IDLE,RUNNING 30,DISCONNECT,STOPPED 4000',
  ],
  ['a cable pulled at rest', [...zero, ...gap(40), ...zero], 'IDLE,IDLE'],
])('%s', async (_, readings, events) => {
  const { source, heard, play } = plugged();
  await source.connect();
  play([undefined, ...readings]);
  expect(heard.join()).toBe(events);
});

// The line itself is at level 0, so only the noise is heard. NaN samples must count as silence
// too.
test.each([
  [0.8, 'wrong-signal'],
  [0.005, 'silent'],
  [Number.NaN, 'silent'],
])('noise of level %d is no timer', async (level, health) => {
  const { source, heard, play } = plugged({ level: 0, noise: hiss(level) });
  await source.connect();
  play(gap(160));
  expect([heard, stackmatHealth(source.snapshot())]).toEqual([[], health]);
});

test('an input that is gone gives way to the system default; one that goes says so', async () => {
  const { source, heard, play, track, getUserMedia, storage } = plugged({}, 'usb');
  getUserMedia.mockRejectedValueOnce(new Error('gone'));
  // Two connects at once must share one attempt. The two getUserMedia calls below are the stored
  // input and then the default, not one for each connect.
  await Promise.all([source.connect(), source.connect()]);
  expect(getUserMedia.mock.calls).toMatchObject([[{ audio: { deviceId: { exact: 'usb' } } }], [{ audio: {} }]]);
  // The lost choice is also forgotten, so the next connect does not ask for it again.
  expect(storage.setItem.mock.calls).toEqual([['timer.stackmat.deviceId', '']]);
  track.dispatchEvent(new Event('ended'));
  // Sound after the track has ended must add no event after DISCONNECT.
  play(zero);
  expect([heard, source.snapshot().listening, source.connected]).toEqual([['DISCONNECT'], false, false]);

  // When the default fails as well, the error of the input that was asked for is the one to
  // surface.
  getUserMedia.mockRejectedValueOnce(new Error('first')).mockRejectedValueOnce(new Error('second'));
  await expect(source.connect('line')).rejects.toThrow('first');
});

test('a microphone that is allowed too late, or cannot be used, is closed again', async () => {
  const { source, heard, track } = plugged();
  // The disconnect comes while the permission is still pending: connect settles without an error,
  // but the track it was given has to be stopped.
  await Promise.all([source.connect(), source.disconnect()]);
  // Here the microphone is granted and the audio graph then fails, which accounts for the second
  // stop.
  vi.stubGlobal('AudioContext', undefined);
  await expect(source.connect()).rejects.toThrow('audio-not-supported');
  expect([heard, source.connected, track.stop.mock.calls.length]).toEqual([[], false, 2]);
});
