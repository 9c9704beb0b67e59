/** What is to be solved: on which colours, by which method, how far, and with which slots. */
import type { ReactNode } from 'react';
import { SubsetPicker } from '../../../difficulty/dialog/subset-picker.tsx';
import { difficultyDialogTexts } from '../../../difficulty/difficulty-dialog-texts.ts';
import { stageLabel, stepLabel } from '../../../difficulty/difficulty-labels.ts';
import { CompactSelect, type CompactSelectItem } from '../../../ui/popups/compact-select.tsx';
import { bestView } from '../stage-answers.ts';
import { isPairMethod, SOLVER_METHODS, slotCountOf, stagesOf } from '../stage-methods.ts';
import { stageTexts } from '../stage-texts.ts';
import { SLOTS, slotCombinations } from '../stage-views.ts';
import type { StagePanelProps } from './panel-props.ts';
import { SlotSelect } from './slot-chips.tsx';

/** Every control says its own name to a screen reader. */
const Labelled = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="stage-control">
    <span className="stage-control-label" aria-hidden="true">
      {label}
    </span>
    {children}
  </div>
);

/**
 * The type parameter ties the current value, the items and the callback together, so `onChange`
 * hands back the same union of values that the items were made from.
 */
interface ChoiceProps<Value extends string | number> {
  label: string;
  value: Value;
  items: readonly CompactSelectItem<Value>[];
  onChange: (value: Value) => void;
}

/**
 * Everything except the label goes on to the select as it came. The label is given twice: once as
 * visible text that screen readers skip, and once as the name of the select itself.
 */
export function Choice<Value extends string | number>({ label, ...choice }: ChoiceProps<Value>) {
  // Undefined when no item has the current value, so the items must include it for the closed
  // select to have a text.
  const shown = choice.items.find(({ value }) => value === choice.value)?.label;
  return (
    <Labelled label={label}>
      <CompactSelect ariaLabel={label} label={shown} dataNoTimer {...choice} />
    </Labelled>
  );
}

/**
 * Keeps no state of its own: what is shown comes from `state`, and each change goes to the solver.
 * A new method is sent with the present stage index, and a new stage with the present method. Pair
 * methods get a second slot select for the free pair, which leaves out the slots already in
 * `slots`.
 */
export function StageControls({ solver, state, language }: StagePanelProps) {
  const { method, stage, colors, slots } = state;
  const texts = stageTexts[language];
  const isZh = language === 'zh';
  // Depends on both method and stage. With a single combination there is nothing to choose, and
  // the slot select is left out.
  const slotOptions = slotCombinations(slotCountOf(method, stage));
  // The slot selects need a view even before one is selected, so the best one so far stands in.
  // `??` rather than `||` matters here, because a view is an index and 0 is a real choice.
  const inView = { view: state.view ?? bestView(state.values, colors), language };
  return (
    <div className="stage-controls">
      <Labelled label={difficultyDialogTexts.bottomColor[language]}>
        <SubsetPicker value={colors} onChange={(key) => solver.setColors(key)} language={language} />
      </Labelled>
      <Choice
        label={texts.method}
        value={method}
        items={SOLVER_METHODS.map((value) => ({ value, label: stepLabel(value, isZh) }))}
        onChange={(value) => solver.setStage(value, stage)}
      />
      <Choice
        label={texts.stage}
        value={stage}
        items={stagesOf(method).map((id, value) => ({ value, label: stageLabel(id, isZh) }))}
        onChange={(value) => solver.setStage(method, value)}
      />
      {slotOptions.length > 1 && (
        <Labelled label={texts.slot}>
          <SlotSelect
            label={texts.slot}
            value={slots}
            options={slotOptions}
            complement={!isPairMethod(method)}
            onChange={(value) => solver.refine({ slots: value })}
            {...inView}
          />
        </Labelled>
      )}
      {isPairMethod(method) && (
        <Labelled label={texts.freePair}>
          <SlotSelect
            label={texts.freePair}
            value={state.freePair}
            options={SLOTS.filter((slot) => !slots.includes(String(slot))).map((slot) => [slot])}
            onChange={(freePair) => solver.refine({ freePair })}
            {...inView}
          />
        </Labelled>
      )}
    </div>
  );
}
