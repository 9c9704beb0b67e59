/**
 * What the settings screens need of the schema, taken from it while they load.
 *
 * A screen that could not show its rows fails there and then, not when somebody opens it.
 */

import type { TimingSettings } from '../records/settings/timer-settings.ts';
import { getSettingField, type SettingField, type SettingValueKind, timerSettingFields } from './settings-schema.ts';

/** The rows of these ids, in their order. */
export const settingFields = <const Ids extends readonly string[]>(ids: Ids) =>
  ids.map(getSettingField) as { [Place in keyof Ids]: SettingField };

/**
 * `as const` keeps the length of the list in its type, so `settingFields` returns a tuple and
 * destructuring gives fields that are not possibly undefined. The same holds for the other lists.
 */
export const fontSettingIds = [
  'settings.appearance.timer-font',
  'settings.appearance.timer-font-scale',
  'settings.appearance.scramble-font',
  'settings.appearance.scramble-font-scale',
] as const;
export const displaySettingIds = [
  'settings.appearance.compact-scramble',
  'settings.appearance.hide-all-while-running',
] as const;
export const previewSettingIds = ['settings.appearance.scramble-image', 'settings.appearance.cube-3d'] as const;
export const orientationSettingIds = [
  'settings.scramble.pre-orientation',
  'settings.scramble.training-pre-orientation',
] as const;
export const colorNeutralSettingIds = ['settings.scramble.color-neutral'] as const;
/**
 * The order is part of the contract: the sound panel takes the fields by position.
 */
export const soundSettingIds = [
  'settings.sound.enabled',
  'settings.sound.volume',
  'settings.sound.voice-inspection',
] as const;
export const metronomeSettingIds = [
  'settings.sound.metronome-enabled',
  'settings.sound.metronome-tempo',
  'settings.sound.inspection-beeps',
] as const;
export const keymapSettingIds = ['settings.advanced.keymap', 'settings.advanced.reset-keymap'] as const;
/**
 * Also read by position, with the seed before its counter.
 */
export const syncSeedSettingIds = ['settings.advanced.sync-seed', 'settings.advanced.sync-seed-counter'] as const;
/**
 * Keyed by format instead of listed, so an entry is picked by name and its order carries no
 * meaning.
 */
export const exportSettingIds = {
  tavrinel: 'settings.data.export-tavrinel',
  quarnel: 'settings.data.export-quarnel',
  csv: 'settings.data.export-csv',
  speedstacks: 'settings.data.export-speedstacks',
} as const;
export const advancedResetIds = ['settings.advanced.reset-defaults'] as const;

/**
 * Searches by storage path, whereas `settingFields` searches by id. The category must be 'timer',
 * so an equal path in another category doesn't match.
 */
export function timingFieldByPath(path: string): SettingField {
  const field = timerSettingFields.find((row) => row.category === 'timer' && row.storagePath === path);
  if (!field) throw new Error(`Missing timer timing setting contract: ${path}`);
  return field;
}

/**
 * Looked up at load and used further down for the inspection length, so it must stay above that
 * constant.
 */
export const timingFields = {
  timingEnabled: timingFieldByPath('timingEnabled'),
  inspectionSec: timingFieldByPath('inspectionSec'),
  holdMs: timingFieldByPath('holdMs'),
  autoSessionForEvent: timingFieldByPath('autoSessionForEvent'),
  autoEventForSession: timingFieldByPath('autoEventForSession'),
  hideTime: timingFieldByPath('hideTime'),
  runningPrecision: timingFieldByPath('runningPrecision'),
  precision: timingFieldByPath('precision'),
};

/**
 * Returns the choices in schema order and refuses a field that is not purely numeric.
 */
export function numericEnumValues({ id, value }: SettingField): readonly number[] {
  if (value.kind !== 'enum' || !value.values) throw new Error(`Expected enum setting contract: ${id}`);
  const numbers = value.values.filter((choice) => typeof choice === 'number');
  // The filter drops whatever is no number, so a shorter list reveals a mixed one: [0, 15, 'auto']
  // leaves 2 of 3 and throws instead of quietly losing a choice.
  if (numbers.length < value.values.length) throw new Error(`Expected numeric enum setting contract: ${id}`);
  return numbers;
}

/**
 * Makes a reader for one kind of field. `kind` is what gets checked; `name` only appears in the
 * error.
 */
const boundsOf =
  (kind: SettingValueKind, name: string) =>
  ({ id, value }: SettingField) => {
    const { min, max, step } = value;
    // Compares with undefined because 0 is a valid bound, which a truthiness test would reject.
    if (value.kind !== kind || min === undefined || max === undefined || step === undefined) {
      throw new Error(`Expected bounded ${name} setting contract: ${id}`);
    }
    // Hands out just these three, so the result can be spread onto an input or slider without
    // passing on other schema properties.
    return { min, max, step };
  };
export const integerBounds = boundsOf('integer', 'integer');
export const sliderBounds = boundsOf('number-range', 'number');

/** The length of an inspection that is switched on. */
function enabledInspectionSeconds(field: SettingField): number {
  // The first positive choice wins, not the smallest: [0, 15, 8] gives 15. A list with only 0
  // throws, as the switch would have nothing to turn on.
  const seconds = numericEnumValues(field).find((choice) => choice > 0);
  if (seconds === undefined) throw new Error(`Inspection setting requires an enabled value: ${field.id}`);
  return seconds;
}
export const inspectionOffSeconds = 0;
/**
 * The helper returns a plain number, so the cast narrows it to the type of the setting. The
 * compiler does not check that the schema's value belongs to that type.
 */
export const inspectionOnSeconds = enabledInspectionSeconds(
  timingFields.inspectionSec,
) as TimingSettings['inspectionSec'];

/** 2 digits as "x.xx". */
export const precisionPattern = (digits: number): string => (digits === 0 ? 'x' : `x.${'x'.repeat(digits)}`);
