/*
 * Shows the controls for asking for scrambles of a chosen step count, and keeps the stored
 * settings within what the puzzle allows. The component holds no settings of its own: it reads
 * them from its props and sends edits up as partial patches through onChange. The range it shows
 * is resolved anew on each render from the same event, source and settings that the reconciling
 * effect checks. That effect is set up before the early return, so the order of hooks stays the
 * same when nothing is drawn.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { type Language, localizer } from '../../base/localized-text.ts';
import { inclusiveRange, integerRange } from '../../base/number-ranges.ts';
import {
  type ByStepsSettings,
  type ByStepsSource,
  byStepsEventOf,
  byStepsMetrics,
  resolveByStepsRange,
} from '../../records/settings/by-steps.ts';
import { reconcileByStepsSettings } from '../../records/settings/by-steps-choice.ts';
import { BoolToggle } from '../../ui/controls/bool-toggle.tsx';
import { RangeSlider } from '../../ui/controls/range-slider.tsx';
import { CompactSelect } from '../../ui/popups/compact-select.tsx';
import './by-steps-config.css';

const BY_STEPS_TEXTS = {
  label: { en: 'By steps', zh: '按步数' },
  ariaLabel: { en: 'Generate by steps', zh: '按步数生成' },
  metric: { en: 'Metric', zh: '度量' },
  range: { en: 'Step range', zh: '步数范围' },
};

export interface ByStepsConfigProps {
  event: string;
  source: ByStepsSource;
  settings: ByStepsSettings;
  onChange: (patch: Partial<ByStepsSettings>) => void;
  language: Language;
  disabled?: boolean;
  /** Stands before the switch. */
  topRow?: ReactNode;
  /** While the top row has chosen scrambles that take no steps. It stays where it is, and so keeps the focus. */
  topRowOnly?: boolean;
}

/** Reports what the stored settings lack to fit this puzzle: once, or a store that fails would be asked for ever. */
function useReconciling({ event, source, settings, onChange, disabled, topRowOnly }: ByStepsConfigProps): void {
  // A ref and not state, since writing it must not cause another render.
  const reported = useRef('');
  useEffect(() => {
    const patch = reconcileByStepsSettings(event, source, settings);
    // The steps are joined by commas inside the key, as in "222|random|true|htm|4,5", so a new
    // array with equal numbers still counts as the same misfit.
    const misfit = [event, source, settings.genByStepsOn, settings.genStepsMetric, settings.genSteps].join('|');
    // A misfit met while disabled or topRowOnly is not recorded, so its patch still goes out on a
    // later render when the controls are live.
    if (!patch || disabled || topRowOnly || reported.current === misfit) return;
    // Recorded before the call, so that a render caused by onChange already finds it.
    reported.current = misfit;
    onChange(patch);
  });
}

/** Asks for scrambles of a small puzzle that take a chosen number of moves. */
export function ByStepsConfig(props: ByStepsConfigProps) {
  const { event, source, settings, onChange, language, disabled = false, topRow, topRowOnly = false } = props;
  const localize = localizer(language);
  useReconciling(props);
  const puzzle = byStepsEventOf(event);
  const range = resolveByStepsRange(event, source, settings);
  // This drops the top row too, not just the step controls.
  if (!puzzle || !range) return null;
  // Choosing another metric also empties genSteps, because steps counted in one metric mean
  // nothing in another. Choosing the current metric again sends nothing and so keeps them.
  return (
    <div className="by-steps-config" data-no-timer="">
      <div className="by-steps-row">
        {topRow}
        {!topRowOnly && (
          <BoolToggle
            value={settings.genByStepsOn}
            onChange={(genByStepsOn) => onChange({ genByStepsOn })}
            label={localize(BY_STEPS_TEXTS.label)}
            ariaLabel={localize(BY_STEPS_TEXTS.ariaLabel)}
            disabled={disabled}
          />
        )}
      </div>
      {settings.genByStepsOn && !topRowOnly && (
        <div className="by-steps-row">
          <CompactSelect
            label={localize(range.metricSpec)}
            ariaLabel={localize(BY_STEPS_TEXTS.metric)}
            items={byStepsMetrics[puzzle].map((metric) => ({ value: metric.key, label: localize(metric) }))}
            value={range.metric}
            onChange={(key) => key !== range.metric && onChange({ genStepsMetric: key, genSteps: [] })}
            disabled={disabled}
            dataNoTimer
          />
          <RangeSlider
            min={range.min}
            max={range.max}
            marks={integerRange(range.min, range.max)}
            value={[range.lo, range.hi]}
            onChange={(steps) => onChange({ genSteps: inclusiveRange(steps) })}
            ariaLabel={localize(BY_STEPS_TEXTS.range)}
            disabled={disabled}
          />
        </div>
      )}
    </div>
  );
}
