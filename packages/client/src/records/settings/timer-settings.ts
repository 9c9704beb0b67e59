/** Every setting that is stored with the timer's data, in the order in which it is stored. */

import type { Language } from '../../base/localized-text.ts';
import type { ColorNeutralMode } from '../../catalogue/color-neutral.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';

/**
 * Stored without repeats and in a fixed order: ['WR', 'PR', 'XX', 'PR'] is cleaned to ['PR',
 * 'WR'].
 */
export type RankScope = 'PR' | 'NR' | 'CR' | 'WR';
export type Scramble222Mode = 'wca' | 'optimal';
export type Scramble222Type =
  ('full' | '3gen' | 'eg' | 'cll' | 'eg1' | 'eg2') | ('tcllp' | 'tclln' | 'tcll' | 'ls' | 'nobar');
/**
 * resolveScrambleClick can also answer 'retry', but that is no stored choice: a record holding it
 * is refused.
 */
export type ScrambleClickAction = 'none' | 'next' | 'copy';
export type TimerFont = 'lcd' | 'mono' | 'liberation' | 'sans';
export type InspectionVoice = 'none' | 'en-male' | 'en-female' | 'zh-male' | 'zh-female';
export type AutoReadyMode = 'scrambled' | 'off' | 'still' | 'double-flick';
export type LiveCubeMode = '3d' | 'q2look' | 'net' | '2d';
export type RoundFormat = 'ao5' | 'mo3' | 'bo3' | 'bo1' | 'bo2' | 'bo5';
export type Theme = 'system' | 'light' | 'dark';

export interface RoundSettings {
  on: boolean;
  format: RoundFormat;
  cutoffMs: number | null;
  cutoffAttempts: number;
  limitMs: number | null;
  cumulative: boolean;
}

export interface TimingSettings {
  timingEnabled: boolean;
  inspectionSec: 0 | 15;
  /**
   * Cleaning moves 40 up to 100 and 3000 down to 2000, but turns 0 into 550.
   */
  holdMs: number;
  autoSessionForEvent: boolean;
  autoEventForSession: boolean;
  hideTime: boolean;
  runningPrecision: 0 | 1 | 2 | 3;
  /**
   * A stored 1 is valid for runningPrecision but refuses the whole record here.
   */
  precision: 2 | 3;
}

export interface FontFields {
  timerFont: TimerFont;
  timerFontScale: number;
  scrambleFont: TimerFont;
  scrambleFontScale: number;
}

export interface DisplayFields {
  compactScramble: boolean;
  hideAllUiWhileRunning: boolean;
}

export interface SoundFields {
  soundsEnabled: boolean;
  volume: number;
  voiceInspection: InspectionVoice;
}

export interface MetronomeFields {
  metronomeOn: boolean;
  metronomeBpm: number;
  /** Whole seconds of the inspection at which it beeps. */
  inspectionBeepAt: number[];
}

export interface SmartCubeSettings {
  bluetoothAutoReady: AutoReadyMode;
  liveCubeView: LiveCubeMode;
  gyroEnabled: boolean;
  autoCalibrateGyro: boolean;
  recordGyro: boolean;
  autoRecap: boolean;
  autoOpenSolution: boolean;
}

/**
 * The three fields change together: reseeding sets the counter to 0 and raises the revision, and
 * the counter advances only for a ticket with the same seed and revision.
 */
export interface SyncSeedState {
  syncSeed: string | null;
  /**
   * Index of the next scramble to draw; using the one at 3 moves it to 4.
   */
  syncSeedCounter: number;
  syncSeedRevision: number;
}

export interface PracticeSettings {
  targetMsByEvent: Partial<Record<TimerEventId, number>>;
  /**
   * A goal of 0.5 is cleaned to null.
   */
  dailySolveGoal: number | null;
  round: RoundSettings;
}

/** Scrambles generated to a wanted difficulty. */
export interface GenDiffSettings {
  genDiffOn: boolean;
  genDiffVariant: string;
  genDiffStage: string;
  genDiffColors: string;
  /** -1 takes the best slot. */
  genDiffSlot: number;
  /**
   * Sorted and without repeats once cleaned: [3, 1, 3] becomes [1, 3].
   */
  genDiffSteps: number[];
}

/** Which official competition scrambles are drawn. */
export interface OfficialScrambleSettings {
  wcaScrambleMode: 'comp' | 'date';
  wcaComp: string;
  wcaCompName: string;
  wcaCompCountry: string;
  wcaRound: string;
  wcaGroup: string;
  /**
   * Empty or an existing day. Cleaning swaps the two dates when this one is later than wcaDateTo.
   */
  wcaDateFrom: string;
  wcaDateTo: string;
  wcaUseOptimal: boolean;
  wcaDifficultyOn: boolean;
  wcaDiffVariant: string;
  wcaDiffStage: string;
  wcaDiffColors: string;
  wcaDiffSteps: number[];
  wcaDiffMerged: boolean;
}

/**
 * A new field must also be built by cleanSettings, directly or through a group's normalizer. The
 * compiler asks for it there only if it is required, so an optional one such as ollSubset is
 * easily forgotten and would be lost on the next read.
 */
export interface TimerSettings
  extends SyncSeedState,
    TimingSettings,
    FontFields,
    DisplayFields,
    SoundFields,
    MetronomeFields,
    PracticeSettings,
    SmartCubeSettings,
    GenDiffSettings,
    OfficialScrambleSettings {
  event: TimerEventId;
  rankScopes: RankScope[];
  rankCountry: string;
  /**
   * A whole number: 12.9 is cut to 12, 45 comes down to 30, -3 gives 0 and a missing value 10.
   */
  autoBackupEvery: number;
  /** From a key binding to the command it gives; `null` takes a binding away. */
  keymap: Record<string, string | null>;
  ollSubset?: string[];
  pllSubset?: string[];
  cnMode: ColorNeutralMode;
  scramble222Mode: Scramble222Mode;
  scramble222Type: Scramble222Type;
  genByStepsOn: boolean;
  genStepsMetric: string;
  /**
   * Order and repeats are kept, unlike in the difficulty steps.
   */
  genSteps: number[];
  manualScrambles: string;
  statsRollingColumns: string[];
  autoMarkWcaScramble: boolean;
  multiStage: boolean;
  bldMemo: boolean;
  scrambleClickAction: ScrambleClickAction;
  showCubePreview: boolean;
  prefer3D: boolean;
  preScr: string;
  preScrT: string;
  language: Language;
  theme: Theme;
}

/**
 * The function form works a change out from the settings handed to it. Partial reaches one level
 * deep, so a patch of round must carry a complete RoundSettings.
 */
export type SettingsPatch = Partial<TimerSettings> | ((settings: TimerSettings) => Partial<TimerSettings>);
