/*
 * Pins down how a stored settings record is checked, cleaned and reset. Two tables of cases lay a
 * few changed fields over one set of defaults and pass the result through normalizeTimerSettings,
 * which either refuses it whole or returns a repaired record. The defaults are shared by the
 * cases, so a case has to spread them into a new object rather than change them. Smaller checks
 * cover typed input, the reset and the difficulty defaults.
 */
import { describe, expect, it } from 'vitest';
import { DEFAULT_GENERATED_DIFFICULTY } from './generated-difficulty-settings.ts';
import { DEFAULT_WCA_DIFFICULTY, DEFAULT_WCA_SOURCE_SETTINGS } from './official-scramble-settings.ts';
import { normalizeAutoBackupEvery, parseInspectionBeeps, resolveScrambleClick } from './settings-normalizers.ts';
import { defaultTimerSettings, normalizeTimerSettings, resetTimerSettings } from './timer-settings-record.ts';

const defaults = defaultTimerSettings();
const cleaned = (changes: object) => normalizeTimerSettings({ ...defaults, ...changes });

describe('the stored settings', () => {
  it('come back from storage as they went, and those missing there as their defaults', () => {
    // Comparing the JSON text also covers the order of the keys, which toEqual ignores.
    expect(JSON.stringify(normalizeTimerSettings(JSON.parse(JSON.stringify(defaults))))).toBe(JSON.stringify(defaults));
    const { event, inspectionSec, holdMs, language, theme } = defaults;
    expect(normalizeTimerSettings({ event, inspectionSec, holdMs, language, theme })).toEqual(defaults);
  });

  // Each row breaks one strict rule on otherwise valid defaults. Null doesn't count as absent, so
  // a null hideTime refuses the record, while undefined does so just for required fields such as
  // language.
  it.each([
    [{ language: undefined }],
    [{ theme: undefined }],
    [{ event: '3x3' }],
    [{ holdMs: 5001 }],
    [{ inspectionSec: 61 }],
    [{ precision: 1 }],
    [{ hideTime: null }],
    [{ scrambleClickAction: 'retry' }],
    [{ statsRollingColumns: ['ao2'] }],
    [{ wcaDateFrom: '2024-02-30' }],
    [{ genDiffVariant: 'x'.repeat(65) }],
    [{ genSteps: [1.5] }],
  ])('are refused as a whole with %j', (fault) => {
    expect(cleaned(fault)).toBeUndefined();
  });

  // These values pass the strict rules or have none, and are then repaired. An inspection of 7
  // lies within 0 to 60 but becomes 15, and a hold of 3000 lies within 5000 but comes down to
  // 2000. genSteps keeps its order and repeats, whereas the difficulty steps come back sorted and
  // without repeats.
  it.each<[object, object]>([
    [
      { inspectionSec: 7, holdMs: 0 },
      { inspectionSec: 15, holdMs: 550 },
    ],
    [{ holdMs: 40 }, { holdMs: 100 }],
    [{ holdMs: 3000 }, { holdMs: 2000 }],
    [
      { autoBackupEvery: 45.7, rankCountry: 'cn' },
      { autoBackupEvery: 30, rankCountry: 'CN' },
    ],
    [{ rankScopes: ['WR', 'PR', 'XX', 'PR'] }, { rankScopes: ['PR', 'WR'] }],
    [
      { metronomeBpm: 10, volume: 1.7 },
      { metronomeBpm: 30, volume: 1 },
    ],
    [{ statsRollingColumns: ['ao100'] }, { statsRollingColumns: ['ao5', 'ao100'] }],
    [{ statsRollingColumns: ['ao12', 'ao5', 'mo3'] }, { statsRollingColumns: ['mo3', 'ao5'] }],
    [
      { cnMode: 'Six', preScr: 'R U', preScrT: ' x2  y ' },
      { cnMode: 'none', preScr: '', preScrT: 'x2  y' },
    ],
    [
      { wcaDateFrom: '2024-02-29', wcaDateTo: '2023-01-01', wcaCompCountry: ' us ' },
      { wcaDateFrom: '2023-01-01', wcaDateTo: '2024-02-29', wcaCompCountry: 'US' },
    ],
    [
      { genDiffVariant: 'magic', genDiffStage: 'eoline', genDiffColors: 'yw!', wcaDiffVariant: ' magic ' },
      { genDiffVariant: 'std', genDiffStage: 'cross', genDiffColors: 'WY', wcaDiffVariant: 'magic' },
    ],
    [
      { genSteps: [3, 1, 3], genDiffSteps: [3, 1, 3], wcaDiffSteps: [3, 1, 3] },
      { genSteps: [3, 1, 3], genDiffSteps: [1, 3], wcaDiffSteps: [1, 3] },
    ],
    [
      { targetMsByEvent: { '333': 9500, '222': 9.5, x: 1 }, dailySolveGoal: 0.5, round: { cutoffAttempts: 3.7 } },
      { targetMsByEvent: { '333': 9500 }, dailySolveGoal: null, round: { ...defaults.round, cutoffAttempts: 3 } },
    ],
    [
      { inspectionBeepAt: [8, '12', 8, 0, 61, 3.9], ollSubset: ['OLL 1', 2] },
      { inspectionBeepAt: [3, 8], ollSubset: ['OLL 1'] },
    ],
  ])('with %j become %j', (stored, expected) => {
    // Spreading the expected part over the defaults also proves that no other field moved.
    expect(cleaned(stored)).toEqual({ ...defaults, ...expected });
  });

  it('keep what a reset should not touch', () => {
    const kept = { language: 'zh', event: '444', theme: 'dark', metronomeBpm: 90 } as const;
    expect(resetTimerSettings({ ...defaults, ...kept, holdMs: 300, prefer3D: true })).toEqual({ ...defaults, ...kept });
  });
});

it('reads typed beeps, backup frequencies and scramble presses', () => {
  // Both the plain and the full-width comma separate, as does a space. The x and 61 drop out, 3.7
  // is cut to 3, and the second 8 goes.
  expect(parseInspectionBeeps('12, 8，8 x 61 3.7')).toEqual([3, 8, 12]);
  expect([12.9, 45, -3, undefined].map(normalizeAutoBackupEvery)).toEqual([12, 30, 0, 10]);
  expect(resolveScrambleClick('copy', false, true, false)).toBe('none');
  expect(resolveScrambleClick('next', false, false, true)).toBe('retry');
});

it('a new document asks for no difficulty, generated or official', () => {
  expect(defaults).toMatchObject({ ...DEFAULT_GENERATED_DIFFICULTY, ...DEFAULT_WCA_SOURCE_SETTINGS });
  expect(DEFAULT_GENERATED_DIFFICULTY).toMatchObject({ genDiffOn: false, genDiffColors: 'BGORWY', genDiffSlot: -1 });
  expect(DEFAULT_WCA_DIFFICULTY.wcaDifficultyOn).toBe(false);
});
