/*
 * Plays cues through the real sounds, speech and effects modules, with only the browser's audio,
 * speech and page visibility faked. Both fakes write to `heard`: a tone as its frequency, an
 * utterance as voice and words. Each test therefore compares one list, in the order in which
 * things were asked to sound. Time is faked too, and moves only when a test advances it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { TimerTransition } from '../timer-machine.ts';
import { createIdleTimerState, timerReducer } from '../timer-machine.ts';
import { createTimerSoundEffects } from './timer-sound-effects.ts';
import { type CueSoundSettings, createTimerSounds } from './timer-sounds.ts';

let heard: string[];
let voices: { name: string; lang: string }[];
let lastUtterance: { onerror(event: { error: string }): void };

class FakeAudio {
  currentTime = 0;
  destination = {};
  state = 'running';
  close = async () => {
    this.state = 'closed';
  };
  createGain() {
    return { gain: { setValueAtTime() {}, linearRampToValueAtTime() {} }, connect: (next: object) => next };
  }
  createOscillator() {
    const oscillator = {
      frequency: { value: 0 },
      connect: (next: object) => next,
      // Noted when scheduled, not at the tone's own time, so the tones of one cue appear together.
      // A tone on a closed output shows up as `closed`.
      start: () => heard.push(this.state === 'running' ? `${oscillator.frequency.value}` : 'closed'),
      stop() {},
    };
    return oscillator;
  }
}

class FakeUtterance {
  voice = { name: '' };
  onerror = () => {};
  constructor(readonly text: string) {}
}

beforeEach(() => {
  vi.useFakeTimers();
  heard = [];
  voices = [];
  vi.stubGlobal('AudioContext', FakeAudio);
  vi.stubGlobal('SpeechSynthesisUtterance', FakeUtterance);
  vi.stubGlobal('document', { visibilityState: 'visible' });
  vi.stubGlobal('speechSynthesis', {
    // Looks `voices` up at each call, so a test may fill the list after this setup.
    getVoices: () => voices,
    cancel() {},
    speak(utterance: FakeUtterance) {
      heard.push(`${utterance.voice.name}: ${utterance.text}`);
      lastUtterance = utterance;
    },
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

function setUp(changes: Partial<CueSoundSettings> = {}) {
  const settings: CueSoundSettings = {
    soundsEnabled: true,
    volume: 0.5,
    voiceInspection: 'none',
    inspectionBeepAt: [],
    ...changes,
  };
  const sounds = createTimerSounds(() => settings);
  const effects = createTimerSoundEffects(sounds);
  // Each press starts from a fresh idle state, so with 15 seconds of inspection set it begins one.
  const press = (): TimerTransition =>
    timerReducer(createIdleTimerState(), { type: 'press-down', nowMs: performance.now() }, { inspectionSec: 15 });
  return { sounds, effects, inspect: () => effects.onTransition(press()) };
}

/** What is heard during the seconds of an inspection. */
function inspectFor(seconds: number, changes: Partial<CueSoundSettings> = {}): Record<number, string> {
  const { inspect, effects } = setUp(changes);
  const bySecond: Record<number, string> = {};
  inspect();
  for (let second = 0; second < seconds; second++) {
    // Stops 1 ms short of the second. The tick at 8000 ms then falls into the last millisecond of
    // round 7, after `heard` was read, and is reported under 8.
    vi.advanceTimersByTime(999);
    if (heard.length) bySecond[second] = heard.splice(0).join(' ');
    vi.advanceTimersByTime(1);
  }
  effects.dispose();
  // No interval may outlive `dispose`.
  expect(vi.getTimerCount()).toBe(0);
  return bySecond;
}

test('inspection warns at 8 and 12 seconds', () => {
  expect(inspectFor(14)).toEqual({ 0: '660', 8: '880 880', 12: '990 990 990' });
});

test('chosen beeps sound with the other sounds off, and nothing at volume 0', () => {
  expect(inspectFor(14, { soundsEnabled: false, inspectionBeepAt: [5, 10] })).toEqual({ 5: '1050', 10: '1050' });
  expect(inspectFor(14, { volume: 0, inspectionBeepAt: [5] })).toEqual({});
});

test('a warning missed while the page was hidden is not made up for', () => {
  const { inspect } = setUp();
  inspect();
  vi.advanceTimersByTime(7900);
  vi.stubGlobal('document', { visibilityState: 'hidden' });
  // The ticks from 8000 to 8300 ms mark the warning as done without a sound, so it stays away once
  // the page is visible again.
  vi.advanceTimersByTime(400);
  vi.stubGlobal('document', { visibilityState: 'visible' });
  vi.advanceTimersByTime(2000);
  expect(heard).toEqual(['660']);
});

test('a male voice is not a female one, and without a voice of the language tones play', () => {
  voices = [
    { name: 'English Female', lang: 'en-GB' },
    { name: 'English Male', lang: 'en-US' },
  ];
  const { sounds } = setUp({ voiceInspection: 'en-male' });
  sounds.play('warn-8');
  // Within a second of the first, so the repeat guard drops it; it counts as spoken, and no tones
  // play in its place.
  sounds.play('warn-8');
  expect(heard.splice(0)).toEqual(['English Male: 8 seconds']);
  // No voice has a `zh` language, so `speakInspectionCue` answers false and the two 880 Hz tones
  // play.
  setUp({ voiceInspection: 'zh-male' }).sounds.play('warn-8');
  expect(heard).toEqual(['880', '880']);
});

test('speech that fails gives way to tones, but not when it was cancelled', () => {
  voices = [{ name: 'Daniel', lang: 'en-GB' }];
  const { sounds } = setUp({ voiceInspection: 'en-male' });
  sounds.play('start');
  lastUtterance.onerror({ error: 'interrupted' });
  // Besides playing the tone, a real failure forgets when the cue was spoken. Otherwise the next
  // `play('start')`, at the same faked moment, would be held back as a repeat.
  lastUtterance.onerror({ error: 'synthesis-failed' });
  expect(heard).toEqual(['Daniel: go', '440']);
  sounds.play('start');
  sounds.cancelVoice();
  // The same error as before, but `cancelVoice` has raised the count that the utterance remembers,
  // so no tone follows.
  lastUtterance.onerror({ error: 'synthesis-failed' });
  expect(heard).toEqual(['Daniel: go', '440', 'Daniel: go']);
});

test('sounds that were disposed of work again', () => {
  const { sounds } = setUp();
  sounds.play('start');
  sounds.dispose();
  // `dispose` let go of the closed output, so this cue makes a new one; on the old one, `closed`
  // would be heard.
  sounds.play('stop');
  expect(heard).toEqual(['440', '740', '880']);
});
