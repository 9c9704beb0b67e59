/** What each category of the settings holds, in its order. */
import type { ComponentType } from 'react';
import { FontSettings } from '../../settings/panels/font-settings.tsx';
import { LanguageThemeSettings } from '../../settings/panels/language-theme-settings.tsx';
import { SmartCubeSettingsPanel } from '../../settings/panels/smart-cube-settings-panel.tsx';
import { TimingSettingsPanel } from '../../settings/panels/timing-settings-panel.tsx';
import type { SettingsPanelProps } from '../../settings/settings-rows.tsx';
import type { SettingsCategoryId } from '../../settings/settings-schema.ts';
import { AccountPanel } from '../account/account-panel.tsx';
import { OfficialSwitches } from '../official/official-switches.tsx';
import { RankingPanel } from '../ranks/ranking-panel.tsx';
import { SeedPanel } from '../seeds/seed-panel.tsx';
import { RoundPanel, SubsetPanel, TrainingPanel } from '../trainers/training-panels.tsx';
import {
  CloudPanel,
  FileExportPanel,
  FileImportPanel,
  LocalBackupsPanel,
  StoredDataPanel,
} from '../transfer/data-panels.tsx';
import { ReanalysisPanel } from '../transfer/reanalysis-panel.tsx';
import {
  AboutPanel,
  ColorNeutralPanel,
  DisplayPanel,
  KeymapPanel,
  MetronomePanel,
  OrientationPanel,
  ResetPanel,
  SoundPanel,
  TrainingOrientationPanel,
} from './general-panels.tsx';

/**
 * The settings screen looks up the chosen category here and draws its panels from first to last,
 * so the order in a list is the order on the screen. The Record type makes the compiler ask for a
 * list for each category id, so a new id doesn't compile until it has an entry. The screen uses a
 * panel's place in its list as the React key. That holds only while the lists stay fixed: a list
 * that changed at run time could hand one panel's state to another. To move a panel, edit the
 * lists here; the screen needs no change.
 */
export const settingsPanels: Readonly<Record<SettingsCategoryId, readonly ComponentType<SettingsPanelProps>[]>> = {
  timer: [TimingSettingsPanel],
  'smart-cube': [SmartCubeSettingsPanel, TrainingOrientationPanel],
  scramble: [OfficialSwitches, OrientationPanel, ColorNeutralPanel],
  training: [TrainingPanel, RoundPanel, SubsetPanel],
  appearance: [LanguageThemeSettings, RankingPanel, FontSettings, DisplayPanel],
  sound: [SoundPanel, MetronomePanel],
  data: [StoredDataPanel, LocalBackupsPanel, CloudPanel, FileImportPanel, FileExportPanel, ReanalysisPanel],
  advanced: [SeedPanel, KeymapPanel, ResetPanel, AccountPanel, AboutPanel],
};
