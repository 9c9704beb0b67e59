/** The button for generated difficulty in the top bar. Its dialog and the case of a scramble arrive when wanted. */
import { DifficultyTrigger } from '../../difficulty/dialog/difficulty-trigger.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { closeLayer, layers, setOverlayOpen } from '../core/layers.ts';
import { languageOf, settingsOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { useSourceControlsDisabled } from '../scramble/source-controls.tsx';

function DifficultyButton() {
  const { root } = useApp();
  return (
    <DifficultyTrigger
      language={useRoot(languageOf)}
      active={useRoot((state) => settingsOf(state).genDiffOn)}
      open={useRoot(layers['timer.difficulty'].isOpen)}
      disabled={useSourceControlsDisabled()}
      onOpen={() => setOverlayOpen(root, true, 'timer.difficulty')}
    />
  );
}

export const subject: Subject = {
  places: { topBar: DifficultyButton },
  start:
    ({ root }) =>
    () =>
      closeLayer(root, 'timer.difficulty'),
};
