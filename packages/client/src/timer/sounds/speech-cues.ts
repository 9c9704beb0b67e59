/** The inspection's cues as spoken words, in a voice of the system. */

import type { Language, LocalizedText } from '../../base/localized-text.ts';
import type { SoundFields } from '../../records/settings/timer-settings.ts';

const cueTexts = {
  'inspection-start': { en: 'inspection', zh: '观察' },
  'warn-8': { en: '8 seconds', zh: '8 秒' },
  'warn-12': { en: '12 seconds', zh: '12 秒' },
  start: { en: 'go', zh: '开始' },
} as const satisfies Record<string, LocalizedText>;

export type SpokenCue = keyof typeof cueTexts;

export const isSpokenCue = (cue: string): cue is SpokenCue => Object.hasOwn(cueTexts, cue);

/** Compared with their letter case: "Female" must not pass for a "male". */
const voiceNames = {
  male: ['Male', 'Daniel', 'Alex', 'Microsoft Mark', '云健'],
  female: ['Female', 'Samantha', 'Zira', 'Microsoft Zira', '晓晓', '云希'],
} as const;

const REPEAT_GUARD_MS = 1000;

export interface SpeechCues {
  isVoiceAvailable(): boolean;
  cancelVoice(): void;
  /** False when nothing was said; `onError` is for speech that fails later. */
  speakInspectionCue(cue: SpokenCue, isZh: boolean, onError: () => void): boolean;
}

function pickVoice(language: string, gender: keyof typeof voiceNames): SpeechSynthesisVoice | undefined {
  const voices = speechSynthesis.getVoices().filter((voice) => voice.lang.toLowerCase().startsWith(language));
  return voices.find((voice) => voiceNames[gender].some((name) => voice.name.includes(name))) ?? voices[0];
}

export function createSpeechCues(getSettings: () => SoundFields): SpeechCues {
  const spokenAt = new Map<SpokenCue, number>();
  let cancels = 0;
  let hasSpoken = false;
  const isVoiceAvailable = () => 'speechSynthesis' in globalThis && 'SpeechSynthesisUtterance' in globalThis;

  function speak(cue: SpokenCue, isZh: boolean, onError: () => void): boolean {
    const { voiceInspection, volume } = getSettings();
    const choice = voiceInspection === 'none' ? (isZh ? 'zh-female' : 'en-female') : voiceInspection;
    const [language, gender] = choice.split('-') as [Language, keyof typeof voiceNames];
    const voice = pickVoice(language, gender);
    if (!voice) return false;
    const utterance = new SpeechSynthesisUtterance(cueTexts[cue][language]);
    Object.assign(utterance, { voice, lang: language === 'zh' ? 'zh-CN' : 'en-US', rate: 1.1, volume });
    const cancelsBefore = cancels;
    utterance.onerror = ({ error }) => {
      if (error === 'canceled' || error === 'interrupted' || cancels !== cancelsBefore) return;
      spokenAt.delete(cue);
      onError();
    };
    hasSpoken = true;
    speechSynthesis.speak(utterance);
    spokenAt.set(cue, Date.now());
    return true;
  }

  return {
    isVoiceAvailable,
    cancelVoice() {
      cancels++;
      spokenAt.clear();
      if (!hasSpoken) return; // Asking the system takes time, and this comes at every start and stop.
      hasSpoken = false;
      try {
        speechSynthesis.cancel();
      } catch {
        // Some web views have speech in name only.
      }
    },
    speakInspectionCue(cue, isZh, onError) {
      if (!isVoiceAvailable()) return false;
      const last = spokenAt.get(cue);
      if (last !== undefined && Date.now() - last < REPEAT_GUARD_MS) return true;
      try {
        return speak(cue, isZh, onError);
      } catch {
        return false; // The tones play instead.
      }
    },
  };
}
