/*
 * Connects the difficulty dialog to the timer settings. Values come from the root store, and each
 * change goes back through sourceChanges, after which the store's new settings redraw the dialog.
 */
import { RandomDifficultyConfig } from '../../difficulty/dialog/random-difficulty-config.tsx';
import { normalizeGenDiffSettings } from '../../records/settings/generated-difficulty-settings.ts';
import type { GenDiffSettings } from '../../records/settings/timer-settings.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { closeLayer } from '../core/layers.ts';
import { languageOf, settingsOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { useSourceControlsDisabled } from '../scramble/source-controls.tsx';

function DifficultyChoice() {
  const { root, sourceChanges } = useApp();
  // A patch may hold a single field, such as a new upper bound. It is laid over the settings as
  // they are at the time of the call, so that normalizing sees the bounds together.
  const changeDifficulty = (patch: Partial<GenDiffSettings>) =>
    void sourceChanges.changeSettings(normalizeGenDiffSettings({ ...settingsOf(root.getState()), ...patch }));

  return (
    <RandomDifficultyConfig
      settings={useRoot(settingsOf)}
      onChange={changeDifficulty}
      language={useRoot(languageOf)}
      disabled={useSourceControlsDisabled()}
      onClose={() => closeLayer(root, 'timer.difficulty')}
    />
  );
}

export const subject: Subject = { places: { dialogs: DifficultyChoice } };
