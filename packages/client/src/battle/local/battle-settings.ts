/** The settings that a local battle has to itself, an entry of the key-value store each. */
import { oneOf } from '../../base/value-checks.ts';
import { battlePlayerIds, MAX_PLAYERS } from './battle-state.ts';
import type { BattleStorage } from './battle-storage.ts';

export const precisionChoices = Object.freeze([0, 1, 2, 3] as const);
/**
 * Also the upper bound when the stored inspection time is read, so it has to stay the largest of
 * the choices.
 */
export const ENDLESS_INSPECTION_SEC = 9999;
export const inspectionChoices = Object.freeze([0, 8, 15, ENDLESS_INSPECTION_SEC]);

export type BattleLayoutKind = 'versus' | 'side';

export interface LocalBattleSettings {
  readonly layout: BattleLayoutKind;
  readonly flipTopRow: boolean;
  readonly syncStart: boolean;
  readonly precision: (typeof precisionChoices)[number];
  readonly inspectionSec: number;
  readonly holdMs: number;
  readonly showImage: boolean;
  readonly hideTime: boolean;
  readonly scrambleScale: number;
  readonly bgOpacity: number;
  /** By player; empty for none. Images are data addresses. */
  readonly bgColors: readonly string[];
  readonly bgImages: readonly string[];
}

export function loadBattleSettings(storage: Pick<BattleStorage, 'getItem'>): LocalBattleSettings {
  const text = (name: string) => storage.getItem(`battle_${name}`) ?? '';
  const number = (name: string, min: number, max: number, fallback: number) => {
    // Blank text must become NaN, since Number('') is 0 and would pass as a real setting. NaN
    // fails both comparisons below and gives the fallback.
    const value = Number(text(name).trim() || Number.NaN);
    // A value out of range is replaced, not clamped: a startDelay of 2000 loads as 300, not 1000.
    return value >= min && value <= max ? value : fallback;
  };
  // Gives an entry for each of the four places, so that indices stay player ids; text of the wrong
  // form becomes empty.
  const byPlayer = (name: string, form: RegExp) =>
    battlePlayerIds(MAX_PLAYERS)
      .map((id) => text(`${name}_${id}`))
      .map((value) => (form.test(value) ? value : ''));
  // Flags compare with the text that differs from their default, so a missing entry gives the
  // default. The time's visibility is stored the other way round, as showTime.
  return {
    layout: text('layout') === 'side' ? 'side' : 'versus',
    flipTopRow: text('flipTopRow') !== 'false',
    syncStart: text('syncStart') === 'true',
    precision: oneOf(number('timerPrecision', 0, 3, 3), precisionChoices, 3),
    inspectionSec: oneOf(number('inspectionTime', 0, ENDLESS_INSPECTION_SEC, 0), inspectionChoices, 0),
    holdMs: number('startDelay', 0, 1000, 300),
    showImage: text('showImage') !== 'false',
    hideTime: text('showTime') === 'false',
    scrambleScale: number('scrambleScale', 0.5, 2, 1),
    bgOpacity: number('bgOpacity', 0.1, 1, 1),
    bgColors: byPlayer('bg_color', /^#[\da-f]{6}$/i),
    bgImages: byPlayer('bg_img', /^data:image\//),
  };
}

/**
 * An empty store sends every setting through its fallback, so the defaults are written down once,
 * in the loader.
 */
export const defaultLocalBattleSettings = loadBattleSettings({ getItem: () => null });

/** All or nothing: a picture is often more than the store has room for. */
export function saveBattleSettings(storage: BattleStorage, settings: LocalBattleSettings): void {
  const { layout, flipTopRow, syncStart, showImage, scrambleScale, bgOpacity } = settings;
  // These names have to match those that loadBattleSettings reads, or a setting would be saved and
  // not found again.
  const entries = Object.entries({
    ...{ layout, flipTopRow, syncStart, showImage, scrambleScale, bgOpacity },
    timerPrecision: settings.precision,
    inspectionTime: settings.inspectionSec,
    startDelay: settings.holdMs,
    showTime: !settings.hideTime,
    ...Object.fromEntries(settings.bgColors.map((color, id) => [`bg_color_${id}`, color])),
    ...Object.fromEntries(settings.bgImages.map((image, id) => [`bg_img_${id}`, image])),
  });
  const replaced: [key: string, before: string | null][] = [];
  try {
    for (const [name, value] of entries) {
      const key = `battle_${name}`;
      const before = storage.getItem(key);
      // Unchanged entries are skipped, so a large picture is not written again when only a switch
      // was flipped.
      if (before === `${value}`) continue;
      storage.setItem(key, `${value}`);
      // Noted after the write has succeeded, so the entry that failed is not undone. Newest first,
      // so the writes are taken back in reverse.
      replaced.unshift([key, before]);
    }
  } catch (error) {
    for (const [key, before] of replaced) {
      // A key that was absent is removed again, so that the loader still falls back to its
      // default.
      if (before === null) storage.removeItem(key);
      else storage.setItem(key, before);
    }
    throw error;
  }
}
