/**
 * The timer's cues as short tones or spoken words.
 *
 * The audio output is made when first needed and again after `dispose`. No failure leaves this module:
 * without sound the timer is silent, never broken.
 */
import type { MetronomeFields, SoundFields } from '../../records/settings/timer-settings.ts';
import { createSpeechCues, isSpokenCue, type SpeechCues } from './speech-cues.ts';

export type CueSoundSettings = SoundFields & Pick<MetronomeFields, 'inspectionBeepAt'>;

/** Frequency in Hz, duration in ms. */
type Tone = readonly [hz: number, ms: number];

const cueTones = {
  'inspection-start': [[660, 80]],
  'warn-8': [
    [880, 100],
    [880, 100],
  ],
  'warn-12': [
    [990, 120],
    [990, 120],
    [990, 120],
  ],
  start: [[440, 50]],
  stop: [
    [740, 50],
    [880, 80],
  ],
} as const satisfies Record<string, readonly Tone[]>;

export type TimerCue = keyof typeof cueTones;

const inspectionBeep: readonly Tone[] = [[1050, 90]];

const TONE_GAIN = 0.6;
const RAMP_SEC = 0.005;
const TAIL_SEC = 0.01;
const GAP_SEC = 0.02;

export interface TimerSounds extends SpeechCues {
  play(cue: TimerCue): void;
  /** Sounds even while the other cues are off. */
  playInspectionBeep(): void;
  /** Browsers give sound only after a press: call this from one. */
  warmupSound(): void;
  getInspectionBeepAt(): readonly number[];
  dispose(): void;
}

export interface ToneShape {
  hz: number;
  gain: number;
  durationSec: number;
  /** It swells this long, since a tone that begins at once crackles. */
  rampSec: number;
}

export function scheduleTone(output: AudioContext, at: number, { hz, gain, durationSec, rampSec }: ToneShape): void {
  const end = at + durationSec;
  const oscillator = output.createOscillator();
  const envelope = output.createGain();
  oscillator.frequency.value = hz;
  envelope.gain.setValueAtTime(0, at);
  envelope.gain.linearRampToValueAtTime(gain, at + rampSec);
  envelope.gain.linearRampToValueAtTime(0, end);
  oscillator.connect(envelope).connect(output.destination);
  oscillator.start(at);
  oscillator.stop(end + TAIL_SEC);
}

export function createTimerSounds(getSettings: () => CueSoundSettings): TimerSounds {
  const speech = createSpeechCues(getSettings);
  let output: AudioContext | null = null;

  function wakeOutput(): AudioContext | null {
    try {
      output ??= new AudioContext();
      if (output.state !== 'running') output.resume().catch(() => {}); // Refused until the next press.
    } catch {
      // No audio here.
    }
    return output;
  }

  function playTones(tones: readonly Tone[]): void {
    const { volume } = getSettings();
    if (volume <= 0) return;
    const audio = wakeOutput();
    if (!audio) return;
    try {
      let at = audio.currentTime + RAMP_SEC;
      for (const [hz, ms] of tones) {
        const durationSec = ms / 1000;
        scheduleTone(audio, at, { hz, gain: TONE_GAIN * volume, durationSec, rampSec: RAMP_SEC });
        at += durationSec + GAP_SEC;
      }
    } catch {
      // Partly or wholly silent.
    }
  }

  const playCueTones = (cue: TimerCue) => {
    if (getSettings().soundsEnabled) playTones(cueTones[cue]);
  };

  return {
    ...speech,
    play(cue) {
      const { soundsEnabled, volume, voiceInspection } = getSettings();
      if (!soundsEnabled || volume <= 0) return;
      const isSpoken =
        voiceInspection !== 'none' &&
        isSpokenCue(cue) &&
        speech.speakInspectionCue(cue, voiceInspection.startsWith('zh'), () => playCueTones(cue));
      if (!isSpoken) playCueTones(cue);
    },
    playInspectionBeep: () => playTones(inspectionBeep),
    warmupSound: () => void wakeOutput(),
    getInspectionBeepAt: () => getSettings().inspectionBeepAt,
    dispose() {
      speech.cancelVoice();
      output?.close().catch(() => {}); // Closed already.
      output = null;
    },
  };
}
