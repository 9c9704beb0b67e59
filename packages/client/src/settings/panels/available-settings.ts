/** Which settings a person can already use: a row that would change nothing is not shown, nor a category without rows. */
import { type SettingsCategoryId, settingsCategories, timerSettingFields } from '../settings-schema.ts';

/** Settings, or whole groups of them, whose subject the app does not have yet. Whoever brings it deletes its line. */
const awaited: readonly string[] = [
  'settings.smart-cube',
  'settings.scramble.training-pre-orientation', // smart cubes
  'settings.scramble.optimal', // official scrambles
  'settings.scramble.auto-mark-wca', // official scrambles
  'settings.training.target-time',
  'settings.training.daily-goal',
  'settings.training.round-enabled',
  'settings.training.round-format',
  'settings.training.round-cutoff',
  'settings.training.round-time-limit',
  'settings.training.round-cumulative',
  'settings.appearance.rank-scopes',
  'settings.appearance.ranking-region',
  'settings.data',
  'settings.advanced.sync-seed',
  'settings.advanced.sync-seed-counter',
];

export const isSettingAvailable = (id: string): boolean =>
  !awaited.some((entry) => id === entry || id.startsWith(`${entry}.`));

export const availableCategories: readonly SettingsCategoryId[] = settingsCategories
  .map(({ id }) => id)
  .filter((category) =>
    timerSettingFields.some((field) => field.category === category && isSettingAvailable(field.id)),
  );
