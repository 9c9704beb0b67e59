/** The button for generated difficulty in the top bar. Its dialog and the case of a scramble arrive when wanted. */
import { isDrillEvent } from '../../catalogue/practice-events.ts';
import { DifficultyTrigger } from '../../difficulty/dialog/difficulty-trigger.tsx';
import { currentSeedTicket } from '../../records/settings/sync-seed.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { closeLayer, layers, setOverlayOpen } from '../core/layers.ts';
import { activeEvent, languageOf, settingsOf } from '../core/root-selectors.ts';
import type { RootState } from '../core/root-store.ts';
import type { Subject } from '../core/subject-loader.ts';
import { useSourceControlsDisabled } from '../scramble/source-controls.tsx';

/** A seed or a drilled case decides the scramble, whatever difficulty is wanted. */
const isOverridden = (state: RootState): boolean =>
  currentSeedTicket(settingsOf(state)) !== null ||
  (isDrillEvent(activeEvent(state)) && state.drillSelection !== undefined);

function DifficultyButton() {
  const { root } = useApp();
  return (
    <DifficultyTrigger
      language={useRoot(languageOf)}
      active={useRoot((state) => settingsOf(state).genDiffOn && !isOverridden(state))}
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
