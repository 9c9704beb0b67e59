/*
 * Checks the settings table against the stored record: ids must be unique, and, three exempted
 * paths aside, a stored path must start at a field of the defaults and its offered values and
 * bounds must survive normalizing unchanged.
 */
import { expect, it } from 'vitest';
import { defaultTimerSettings, normalizeTimerSettings } from '../records/settings/timer-settings-record.ts';
import { getSettingField, timerSettingFields } from './settings-schema.ts';

const defaults = defaultTimerSettings();
/**
 * The spread is shallow, so a nested change such as `{ round: { format: 'ao5' } }` replaces the
 * whole `round` record and the normalizer has to fill in the rest.
 */
const cleaned = (changes: object) => normalizeTimerSettings({ ...defaults, ...changes });

it('each row has an id of its own, names a field that exists and offers only values that are stored as chosen', () => {
  expect(new Set(timerSettingFields.map(({ id }) => id)).size).toBe(timerSettingFields.length);
  const elsewhere = ['showAdminFakeCube', 'metronome.bpm', 'round.cumulative'];
  for (const { storagePath: path, value } of timerSettingFields) {
    if (!path || elsewhere.includes(path)) continue;
    const [field, part] = path.split('.') as [keyof typeof defaults, string?];
    expect(defaults).toHaveProperty([field]);
    const choices = value.kind === 'string-list' ? [] : [...(value.values ?? []), value.min, value.max];
    // For `dailySolveGoal` the filter drops the bounds too, so that row has just its field name
    // checked.
    for (const choice of choices.filter((candidate) => candidate !== undefined && path !== 'dailySolveGoal')) {
      const stored = cleaned({ [field]: part ? { [part]: choice } : choice });
      expect(stored).toHaveProperty(path.split('.'), choice);
    }
  }
  expect(() => getSettingField('settings.none')).toThrow('Unknown timer setting field: settings.none');
});
