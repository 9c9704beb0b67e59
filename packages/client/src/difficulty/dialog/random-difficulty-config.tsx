/** The dialog that asks for generated scrambles of a wanted difficulty. */
import type { Language } from '../../base/localized-text.ts';
import { compressRuns, inclusiveRange, integerRange } from '../../base/number-ranges.ts';
import { parseColorFrames } from '../../puzzles/stages/difficulty-frames.ts';
import { STAGE_INFOS } from '../../puzzles/stages/stage-info.ts';
import type { GenDiffSettings } from '../../records/settings/timer-settings.ts';
import { RangeSlider } from '../../ui/controls/range-slider.tsx';
import { clearGeneratedDifficulty, difficultyDialogTexts as texts } from '../difficulty-dialog-texts.ts';
import { difficultyVariantGroup, stageLabel, stepLabel } from '../difficulty-labels.ts';
import { type AllowedSteps, difficultySlotLabels, fitDifficultySpec } from '../difficulty-steps.ts';
import { resolveGenDiffSpec } from '../generated-difficulty.ts';
import { DifficultyDialog, DifficultyRow, DifficultySelect } from './difficulty-dialog.tsx';
import { DifficultyHelp } from './difficulty-help.tsx';
import { SubsetPicker } from './subset-picker.tsx';
import { usePendingChoice } from './use-pending-choice.ts';

/**
 * The keys have the form `variant/stage`. Their order in the table becomes the order of the
 * choices in the dialog.
 */
const offered = Object.keys(STAGE_INFOS).map((key) => {
  const [variant, stage] = key.split('/') as [string, string];
  return { method: difficultyVariantGroup(variant), variant, stage };
});
/**
 * A set keeps the first appearance of each name, so variants that share a group give one entry.
 */
const methods = [...new Set(offered.map(({ method }) => method))];
/**
 * Not empty for a name taken from `methods`, which is why the first row can be used without a
 * check when the method changes.
 */
const selectableDifficultyStages = (method: string) => offered.filter((row) => row.method === method);

/**
 * [3, 3] becomes `3` and [3, 5] becomes `3–5`.
 */
const runText = ([from, to]: readonly [number, number]) => (from === to ? `${from}` : `${from}–${to}`);

export interface RandomDifficultyConfigProps {
  settings: GenDiffSettings;
  /**
   * Gets only the settings that change, once, when the dialog is applied or cleared. Edits before
   * that stay inside the dialog.
   */
  onChange: (patch: Partial<GenDiffSettings>) => void;
  language: Language;
  disabled?: boolean;
  onClose: () => void;
}

export function RandomDifficultyConfig({
  settings,
  onChange,
  language,
  disabled,
  onClose,
}: RandomDifficultyConfigProps) {
  // `shown` is what the controls display, `pending` what applying hands over.
  const { shown, pending, edit } = usePendingChoice(settings, { genDiffOn: true });
  // Stored settings always name a stage and colours, and the four events share their stages.
  const { spec, god, allowed } = fitDifficultySpec(resolveGenDiffSpec('333', shown)!)!;
  // These come from the fitted spec rather than straight from the settings, so the controls below
  // show values that suit the stage.
  const { variant, stage, colors, slot, lo, hi } = spec;
  const isZh = language === 'zh';
  // The settings store a variant, not a method, so the method shown is worked out from it.
  const method = difficultyVariantGroup(variant);
  const stages = selectableDifficultyStages(method);
  // Slots are offered for a single colour only, because their labels depend on the frame of that
  // colour. With several colours the list is empty and the select is left out.
  const slotLabels = colors.length === 1 ? difficultySlotLabels(variant, stage, parseColorFrames(colors)[0]!) : [];
  // The best slot is put in front of the labels and the values start at -1: best is -1, the first
  // label 0, the second 1. That number is what goes into `genDiffSlot`.
  const [slotName, bestSlot] = stage === 'block222' ? [texts.block, texts.bestBlock] : [texts.f2lSlot, texts.bestSlot];

  // Variant and stage change in one edit, so no state between them pairs the new variant with the
  // old stage. The clearing patch is spread last and wins where fields overlap.
  const chooseStage = (row: (typeof offered)[number]) =>
    edit({ genDiffVariant: row.variant, genDiffStage: row.stage, ...clearGeneratedDifficulty });

  // Both ways out that change settings pass through here. Applying adds the steps from `lo` to
  // `hi` after the pending edits, so the range on display is stored even if the slider was never
  // touched. Clearing sends only the switch: pending edits are dropped, and the patch names no
  // other setting.
  function finish(patch: Partial<GenDiffSettings>): void {
    onChange(patch);
    onClose();
  }

  return (
    <DifficultyDialog
      language={language}
      disabled={disabled}
      onClose={onClose}
      onApply={() => finish({ ...pending, genDiffSteps: integerRange(lo, hi) })}
      onClear={() => finish({ genDiffOn: false })}
    >
      <DifficultyRow label={texts.bottomColor[language]}>
        <SubsetPicker
          value={colors}
          onChange={(genDiffColors) => edit({ genDiffColors })}
          {...{ language, disabled }}
        />
      </DifficultyRow>
      <DifficultySelect
        label={texts.method[language]}
        value={method}
        options={methods.map((value) => ({ value, label: stepLabel(value, isZh) }))}
        onChange={(next) => chooseStage(selectableDifficultyStages(next)[0]!)}
      />
      <DifficultySelect
        label={texts.stage[language]}
        value={stage}
        options={stages.map((row) => ({ value: row.stage, label: stageLabel(row.stage, isZh) }))}
        onChange={(next) => chooseStage(stages.find((row) => row.stage === next)!)}
      />
      {slotLabels.length > 0 && (
        <DifficultySelect
          label={slotName[language]}
          value={slot === 'best' ? -1 : slot}
          options={[bestSlot[language], ...slotLabels].map((label, i) => ({ value: i - 1, label }))}
          onChange={(genDiffSlot) => edit({ genDiffSlot })}
        />
      )}
      <div>
        <DifficultyRow label={texts.steps[language]}>
          <output>{runText([lo, hi])}</output>
        </DifficultyRow>
        <RangeSlider
          min={0}
          max={god}
          allowed={allowed}
          marks={integerRange(0, god)}
          value={[lo, hi]}
          ariaLabel={texts.steps[language]}
          disabled={disabled}
          onChange={(range) => edit({ genDiffSteps: inclusiveRange(range) })}
        />
      </div>
      <RareStepsHint {...{ god, allowed, language }} />
    </DifficultyDialog>
  );
}

/**
 * Names the steps that the slider does not allow, with the reason behind a help button. Without
 * such steps the condition is false and nothing is drawn.
 */
function RareStepsHint({ god, allowed, language }: AllowedSteps & { language: Language }) {
  // With `god` 8 and the steps 0, 2, 5, 6, 7 and 8 allowed, 1, 3 and 4 are left over. They join
  // into the runs [1, 1] and [3, 4], and the hint reads `1、3–4`.
  const gaps = compressRuns(integerRange(0, god).filter((step) => !allowed.includes(step)));
  return (
    gaps.length > 0 && (
      <div className="difficulty-hint">
        {texts.rare[language].replace('{gaps}', gaps.map(runText).join('、'))}
        <DifficultyHelp
          label={texts.moreInfo[language]}
          content={texts.answerWhy[language].replace('{god}', `${god}`)}
        />
      </div>
    )
  );
}
