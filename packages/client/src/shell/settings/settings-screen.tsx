/*
 * Draws the settings dialog with the panels of the chosen category, each inside its own Boundary.
 * The panels read an optimistic copy of the settings and send patches back through one onChange.
 * That handler starts the store change and shows the patch until the change has ended. The subject
 * at the end offers the screen as a dialog.
 */
import { startTransition, useOptimistic, useState } from 'react';
import { localizer } from '../../base/localized-text.ts';
import type { SettingsPatch, TimerSettings } from '../../records/settings/timer-settings.ts';
import { SettingsDialog } from '../../settings/settings-dialog.tsx';
import type { SettingsCategoryId } from '../../settings/settings-schema.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { closeLayer } from '../core/layers.ts';
import { Boundary } from '../core/places.tsx';
import { settingsOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { settingsPanels } from './settings-panels.tsx';

/**
 * A function patch is called with the settings as they stand, an object patch is spread over them.
 * The merge is shallow, so a nested value in the patch replaces the old one whole.
 */
const patched = (settings: TimerSettings, patch: SettingsPatch): TimerSettings => ({
  ...settings,
  ...(typeof patch === 'function' ? patch(settings) : patch),
});

/** The settings over the timer, and how their changes reach the store. */
function SettingsScreen() {
  // Kept in the component, so a newly mounted screen starts at 'timer' again.
  const [settingsCategory, setSettingsCategory] = useState<SettingsCategoryId>('timer');
  const { root, commands } = useApp();
  // A change shows at once; if it can't be stored, it goes back.
  const [settings, showAtOnce] = useOptimistic(useRoot(settingsOf), patched);
  const { language } = settings;
  // The transition stays open until the store has answered, and React keeps the optimistic value
  // that long. After that the panels show the root's settings again, which hold the change only if
  // it was stored. The same promise goes back to the panel, so it can wait too.
  const onChange = (patch: SettingsPatch) => {
    const stored = commands.changeSettings(patch);
    startTransition(async () => {
      showAtOnce(patch);
      await stored;
    });
    return stored;
  };

  return (
    <SettingsDialog
      language={language}
      category={settingsCategory}
      onCategoryChange={setSettingsCategory}
      onClose={() => closeLayer(root, 'settings')}
    >
      {settingsPanels[settingsCategory].map((Panel, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the list is fixed.
        <Boundary key={place}>
          <Panel settings={settings} onChange={onChange} localize={localizer(language)} language={language} />
        </Boundary>
      ))}
    </SettingsDialog>
  );
}

export const subject: Subject = { places: { dialogs: SettingsScreen } };
