import { reseedSettings } from '../../records/settings/sync-seed.ts';
import { SyncSeedSettings } from '../../settings/panels/sync-seed-settings.tsx';
import type { SettingsPanelProps } from '../../settings/settings-rows.tsx';
import { useTimerPhase } from '../core/app-context.ts';

/** It stays enabled while the first scramble of a new seed is stored: that would take the focus from its field. */
export const SeedPanel = ({ settings, language, onChange }: SettingsPanelProps) => (
  <SyncSeedSettings
    settings={settings}
    language={language}
    disabled={useTimerPhase() === 'running'}
    onReset={(seed) => onChange((stored) => reseedSettings(stored, seed))}
  />
);
