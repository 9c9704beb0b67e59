/** Generated difficulty on the timer screen: its button in the top bar, and the case beside its scramble. */
import { RandomDifficultyConfig } from '../../difficulty/dialog/random-difficulty-config.tsx';
import { requestTrainerSolution } from '../../difficulty/trainer-clients.ts';
import { cloneCubieState } from '../../puzzles/cubie/cubie-state.ts';
import { normalizeGenDiffSettings } from '../../records/settings/generated-difficulty-settings.ts';
import type { GenDiffSettings } from '../../records/settings/timer-settings.ts';
import { currentScrambleSlot } from '../../scramble/scramble-slots.ts';
import { TrainerCaseCard } from '../../trainers/trainer-case-card.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { closeLayer, setOverlayOpen } from '../core/layers.ts';
import { languageOf, settingsOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { useSourceControlsDisabled } from '../scramble/source-controls.tsx';
import './difficulty-subject.css';

function DifficultyControl() {
  const { root, sourceChanges } = useApp();
  const changeDifficulty = (patch: Partial<GenDiffSettings>) =>
    void sourceChanges.changeSettings(normalizeGenDiffSettings({ ...settingsOf(root.getState()), ...patch }));

  return (
    <RandomDifficultyConfig
      settings={useRoot(settingsOf)}
      onChange={changeDifficulty}
      language={useRoot(languageOf)}
      disabled={useSourceControlsDisabled()}
      open={useRoot((state) => state.openOverlay === 'timer.difficulty')}
      onOpenChange={(open) => setOverlayOpen(root, open, 'timer.difficulty')}
    />
  );
}

function CaseOfScramble() {
  const slot = useRoot((state) => currentScrambleSlot(state.scrambleHistory));
  const language = useRoot(languageOf);
  const disabled = useSourceControlsDisabled();
  if (!slot?.trainerMeta) return null;
  const { spec, depth, state } = slot.trainerMeta;
  return (
    <TrainerCaseCard
      {...{ spec, depth, language, disabled }}
      occurrenceKey={slot.id}
      solve={(signal) => requestTrainerSolution(spec, cloneCubieState(state), language === 'zh', signal)}
    />
  );
}

export const subject: Subject = {
  places: { topBar: DifficultyControl, strip: CaseOfScramble },
  start:
    ({ root }) =>
    () =>
      closeLayer(root, 'timer.difficulty'),
};
