/** Official scrambles chosen by how many moves a stage of their solve takes, as far as the server's index knows. */
import { useCallback, useEffect, useEffectEvent } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import { DifficultyDialog, DifficultyRow, DifficultySelect } from '../../../difficulty/dialog/difficulty-dialog.tsx';
import { DifficultyHelp } from '../../../difficulty/dialog/difficulty-help.tsx';
import { DifficultyTrigger } from '../../../difficulty/dialog/difficulty-trigger.tsx';
import { SubsetPicker } from '../../../difficulty/dialog/subset-picker.tsx';
import { usePendingChoice } from '../../../difficulty/dialog/use-pending-choice.ts';
import { stageLabel, stepLabel } from '../../../difficulty/difficulty-labels.ts';
import type { OfficialScrambleSettings } from '../../../records/settings/timer-settings.ts';
import { RangeSlider } from '../../../ui/controls/range-slider.tsx';
import { ToggleSwitch } from '../../../ui/controls/toggle-switch.tsx';
import { screenCopy } from '../../../ui/screen-words.ts';
import { stageOptionsOf } from '../difficulty-stages.ts';
import {
  buildWcaDifficultyModel,
  emptyDifficultyCatalog,
  reconcileWcaDifficultySettings,
  stepRangeList,
  type WcaDifficultyModel,
} from '../official-difficulty-model.ts';
import type { ScrambleStatsClient } from '../scramble-stats-client.ts';
import { useLoaded } from './use-loaded.ts';

/**
 * Both the button with its dialog and the merge switch take these props. `settings` are the saved
 * ones; what is being edited in the open dialog stays inside it until it is applied.
 */
export interface WcaDifficultyProps {
  adapter: ScrambleStatsClient;
  settings: OfficialScrambleSettings;
  /**
   * Gets only the fields that change, so the receiver has to lay them over the settings it holds.
   */
  onChange: (patch: Partial<OfficialScrambleSettings>) => void;
  /** One that has difficulties. */
  wcaEventId: string;
  language: Language;
  disabled: boolean;
  /**
   * Also starts the loading: an open dialog needs the statistics even while difficulty is switched
   * off.
   */
  open: boolean;
  onOpenChange: (open: boolean) => void;
}

/** Nothing is asked of the server until somebody cares about difficulty. */
function useStatistics({ adapter, settings, wcaEventId, open }: WcaDifficultyProps) {
  const { wcaScrambleMode, wcaComp, wcaCompName, wcaDifficultyOn } = settings;
  // The probe of the competition depends on this, and the catalogue's load repeats the same
  // condition.
  const isWanted = open || wcaDifficultyOn;
  // `useLoaded` tells loads apart by identity, so this must stay memoised. A function made anew in
  // each render would never match its own answer, and the request would be aborted and started
  // again without end. A change of competition or event gives a new function and so discards the
  // old answer.
  const probe = useCallback(
    () => adapter.probeCompetitionCoverage(wcaComp, wcaCompName, wcaEventId),
    [adapter, wcaComp, wcaCompName, wcaEventId],
  );
  // A new load at each opening, so that what failed before is asked for again.
  const load = useCallback(
    async () => (open || wcaDifficultyOn ? adapter.loadCatalog() : emptyDifficultyCatalog),
    [adapter, open, wcaDifficultyOn],
  );
  // The empty catalogue stands in while the load runs, after it has failed and when nothing is
  // wanted, so the model can be built in every render.
  const catalog = useLoaded(load).value ?? emptyDifficultyCatalog;
  // Only a competition source with a chosen competition is probed. The result is undefined while
  // no answer is there, and `modelOf` calls a competition unindexed only on an explicit `false`,
  // so a failed probe does not lock the dialog.
  const isIndexed = useLoaded(isWanted && wcaScrambleMode === 'comp' && wcaComp ? probe : undefined).value;
  return {
    isLoaded: Boolean(catalog.distribution && catalog.eventLengths && catalog.layout),
    // A function and not a finished model, because the dialog also needs the model of settings
    // that are not saved yet.
    modelOf: (shown: OfficialScrambleSettings) =>
      buildWcaDifficultyModel(wcaEventId, shown, catalog, isIndexed === false ? 'unindexed' : 'idle'),
  };
}

/**
 * Shows the button and, while the dialog is shut, brings saved settings into line with what the
 * loaded statistics offer. `isLoaded` asks for all three parts of the catalogue, since a partial
 * one would still make the model guess.
 */
export function WcaDifficultyConfig(props: WcaDifficultyProps) {
  const { settings, language, open, disabled } = props;
  const { isLoaded, modelOf } = useStatistics(props);
  const model = modelOf(settings);

  // Without the statistics the model only guesses, and a guess must not overwrite what a person chose.
  const correction = isLoaded && !open && !disabled ? reconcileWcaDifficultySettings(settings, model) : {};
  // `correction` is a new object in each render, so the effect hangs on this boolean instead. It
  // runs when a correction becomes necessary, not again for each render in which one is.
  const needsCorrection = Object.keys(correction).length > 0;
  // An effect event reads the latest correction and `onChange` when it runs, without either of
  // them having to be a dependency.
  const correct = useEffectEvent(() => props.onChange(correction));
  useEffect(() => {
    if (needsCorrection) correct();
  }, [needsCorrection]);

  return (
    <>
      <DifficultyTrigger
        {...{ language, open, disabled }}
        active={settings.wcaDifficultyOn && !model.locked}
        onOpen={() => props.onOpenChange(true)}
      />
      {open && <WcaDifficultyDialog {...props} modelOf={modelOf} />}
    </>
  );
}

/** For the end of the competition panel's row. */
export function WcaMergeSwitch(props: WcaDifficultyProps) {
  // The model here is that of the saved settings, so edits in an open dialog don't make the switch
  // come or go before they are applied.
  const { settings, onChange, language, disabled } = props;
  const copy = screenCopy[language];
  const { canMerge, locked } = useStatistics(props).modelOf(settings);
  // Merging is a refinement of an active difficulty filter; without one, or with a competition
  // that the index lacks, there is nothing for it to act on.
  if (!canMerge || locked || !settings.wcaDifficultyOn) return null;
  return (
    <span className="competition-merge">
      {copy.merge}
      <DifficultyHelp hover question label={copy.merge} content={copy.mergeHelp} />
      <ToggleSwitch
        value={settings.wcaDiffMerged}
        onChange={(wcaDiffMerged) => onChange({ wcaDiffMerged })}
        ariaLabel={copy.mergeAriaLabel}
        disabled={disabled}
      />
    </span>
  );
}

/**
 * Mounted only while open. Edits gather in the pending choice, and the parent hears of them
 * through `finish` alone.
 */
function WcaDifficultyDialog(
  props: WcaDifficultyProps & { modelOf(shown: OfficialScrambleSettings): WcaDifficultyModel },
) {
  const { language, disabled, onOpenChange, modelOf } = props;
  const copy = screenCopy[language];
  const { shown, pending, edit } = usePendingChoice(props.settings, { wcaDifficultyOn: true });
  // Built from the shown choice, so that stages, range and colours follow each edit before
  // anything is saved.
  const model = modelOf(shown);
  const { locked, selectedRange } = model;
  const isZh = language === 'zh';
  const rangeName = model.isLength ? copy.scrambleLengthRange : copy.stepRange;

  // Takes the method and stage as picked, but stores the variant and stage that the model resolves
  // them to, since the method on show (`uiVariant`) need not be the variant that holds the data.
  // On a change of method the first stage of that method is passed in, or the method's own name if
  // it has no stages.
  function chooseStage(wcaDiffVariant: string, wcaDiffStage: string): void {
    // The pick is laid over `shown` by hand, because an edit would be visible only in the next
    // render.
    const { dataVariant, dataStage } = modelOf({ ...shown, wcaDiffVariant, wcaDiffStage });
    edit({ wcaDiffVariant: dataVariant, wcaDiffStage: dataStage });
  }

  // The way out that saves. Closing the dialog skips it, so pending edits are not reported.
  // Applying puts the reconciled fields after the pending ones, so they win where both name a
  // field. Clearing only switches difficulty off and leaves the chosen stage and steps in the
  // settings.
  function finish(patch: Partial<OfficialScrambleSettings>): void {
    props.onChange(patch);
    onOpenChange(false);
  }

  // When locked, the range is hidden and applying is off, but the method can still be changed. The
  // set in the range's text folds equal ends: [7, 7] reads "7", while [5, 9] reads "5–9". The
  // slider gives two ends, which `stepRangeList` turns into the list that the settings keep.
  return (
    <DifficultyDialog
      {...{ language, disabled }}
      canApply={!locked}
      onClose={() => onOpenChange(false)}
      onApply={() => finish({ ...pending, ...reconcileWcaDifficultySettings(shown, model) })}
      onClear={() => finish({ wcaDifficultyOn: false })}
    >
      {locked && (
        <p className="difficulty-hint" role="status">
          {copy.unindexedCompetition}
        </p>
      )}
      {model.showColors && (
        <DifficultyRow label={copy.colorSubset}>
          <SubsetPicker
            value={shown.wcaDiffColors}
            onChange={(wcaDiffColors) => edit({ wcaDiffColors })}
            language={language}
            ariaLabel={copy.colorSubset}
            disabled={disabled || locked}
          />
        </DifficultyRow>
      )}
      <DifficultySelect
        label={copy.method}
        value={model.uiVariant}
        options={model.variantOptions.map((value) => ({ value, label: stepLabel(value, isZh) }))}
        onChange={(method) => chooseStage(method, stageOptionsOf(method)[0] ?? method)}
      />
      {model.showStage && (
        <DifficultySelect
          label={copy.stage}
          value={model.dataStage}
          options={model.stageOptions.map((value) => ({ value, label: stageLabel(value, isZh) }))}
          onChange={(stage) => chooseStage(model.uiVariant, stage)}
          disabled={locked}
        />
      )}
      {!locked && (
        <div>
          <DifficultyRow label={rangeName}>
            <output>{[...new Set(selectedRange)].join('–')}</output>
          </DifficultyRow>
          <RangeSlider
            min={model.stepMin}
            max={model.stepMax}
            marks={model.marks}
            value={selectedRange}
            ariaLabel={rangeName}
            disabled={disabled}
            onChange={(range) => edit({ wcaDiffSteps: stepRangeList(...range) })}
          />
        </div>
      )}
    </DifficultyDialog>
  );
}
