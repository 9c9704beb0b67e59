/*
 * Shows the subset dialog while root state names a kind, and nothing otherwise. Saving goes
 * through the settings command, and closing goes through the layers.
 */
import { TrainerSubsetDialog } from '../../trainers/cases/trainer-subset-dialog.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { closeLayer } from '../core/layers.ts';
import { settingsOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';

function TrainingSubset() {
  const { root, commands } = useApp();
  const kind = useRoot((state) => state.trainingSubsetPanel);
  const settings = useRoot(settingsOf);
  if (!kind) return null;
  // For `oll` this gives `ollSubset`. The same key is read for the value and written on save, so
  // the two cannot drift apart.
  const field = `${kind}Subset` as const;
  return (
    <TrainerSubsetDialog
      kind={kind}
      language={settings.language}
      value={settings[field] ?? undefined}
      onSave={(subset) => void commands.changeSettings({ [field]: subset })}
      onClose={() => closeLayer(root, 'training-subset')}
    />
  );
}

export const subject: Subject = { places: { dialogs: TrainingSubset } };
