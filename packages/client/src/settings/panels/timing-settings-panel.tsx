/*
 * Draws the timing rows: timing and inspection, hold time, the links between events and sessions,
 * and how times are displayed. Bounds and precision choices are worked out from the schema once at
 * load; the component then reads normalized values and sends each change as a patch of one key.
 * The hold field alone keeps a local draft, because a number half typed must not be overwritten by
 * its clamped value.
 */
import { useState } from 'react';
import type { LocalizedText } from '../../base/localized-text.ts';
import {
  clampHoldMs,
  normalizeResultPrecision,
  normalizeRunningPrecision,
  normalizeTimingSettings,
} from '../../records/settings/settings-normalizers.ts';
import {
  inspectionOffSeconds,
  inspectionOnSeconds,
  integerBounds,
  numericEnumValues,
  precisionPattern,
  timingFields,
} from '../setting-contracts.ts';
import {
  BooleanSettingRow,
  SettingSelect,
  type SettingsPanelProps,
  SettingsRow,
  SettingsSection,
} from '../settings-rows.tsx';

const sessionsTitle: LocalizedText = { en: 'Events and sessions', zh: '项目与分组' };
const displayTitle: LocalizedText = { en: 'Timing display', zh: '计时显示' };

/**
 * Spread onto the number input as its min, max and step. The browser does not stop typed values
 * outside them, so the edit handler clamps as well.
 */
const holdBounds = integerBounds(timingFields.holdMs);
/**
 * Pairs each number of digits with a pattern as its label: 0 gives "x" and 2 gives "x.xx". The
 * patterns need no translation, so the lists can be built outside the component.
 */
const precisionChoices = (field: typeof timingFields.precision) =>
  numericEnumValues(field).map((value) => ({ value, label: precisionPattern(value) }));
const runningPrecisions = precisionChoices(timingFields.runningPrecision);
const resultPrecisions = precisionChoices(timingFields.precision);

export function TimingSettingsPanel({ settings, onChange, localize }: SettingsPanelProps) {
  // Inspection is stored as seconds but shown as a switch: any value above 0 reads as on.
  // Switching on stores `inspectionOnSeconds` and off stores 0, so a different positive length is
  // not restored after switching off and on again.
  const timing = normalizeTimingSettings(settings);
  // Only for settings that are booleans as stored; inspection has to translate to and from seconds
  // and so builds its own row.
  const toggle = (name: 'timingEnabled' | 'autoSessionForEvent' | 'autoEventForSession' | 'hideTime') => (
    <BooleanSettingRow
      field={timingFields[name]}
      label={localize(timingFields[name].copy)}
      value={timing[name]}
      onChange={(on) => onChange({ [name]: on })}
    />
  );
  // The texts used more than once are picked here, so a row and its control carry the same name.
  // `result` also serves as the title of the precision section.
  const labels = {
    inspection: localize(timingFields.inspectionSec.copy),
    hold: localize(timingFields.holdMs.copy),
    running: localize(timingFields.runningPrecision.copy),
    result: localize(timingFields.precision.copy),
  };
  return (
    <>
      <SettingsSection>
        {toggle('timingEnabled')}
        <BooleanSettingRow
          field={timingFields.inspectionSec}
          label={labels.inspection}
          value={timing.inspectionSec > 0}
          onChange={(on) => onChange({ inspectionSec: on ? inspectionOnSeconds : inspectionOffSeconds })}
        />
        <SettingsRow field={timingFields.holdMs} label={labels.hold}>
          <HoldField label={labels.hold} holdMs={timing.holdMs} onChange={(holdMs) => onChange({ holdMs })} />
        </SettingsRow>
      </SettingsSection>
      <SettingsSection title={localize(sessionsTitle)}>
        {toggle('autoSessionForEvent')}
        {toggle('autoEventForSession')}
      </SettingsSection>
      <SettingsSection title={localize(displayTitle)}>{toggle('hideTime')}</SettingsSection>
      <SettingsSection title={labels.result}>
        <SettingsRow field={timingFields.runningPrecision} label={labels.running}>
          <SettingSelect
            label={labels.running}
            value={timing.runningPrecision}
            options={runningPrecisions}
            onChange={(digits) => onChange({ runningPrecision: normalizeRunningPrecision(digits) })}
          />
        </SettingsRow>
        <SettingsRow field={timingFields.precision} label={labels.result}>
          <SettingSelect
            label={labels.result}
            value={timing.precision}
            options={resultPrecisions}
            onChange={(digits) => onChange({ precision: normalizeResultPrecision(digits) })}
          />
        </SettingsRow>
      </SettingsSection>
    </>
  );
}

interface HoldFieldProps {
  label: string;
  holdMs: number;
  onChange: (holdMs: number) => void;
}

/** Every edit is stored within the bounds, while the field keeps what was typed: on the way to 300 stands a 3. */
function HoldField({ label, holdMs, onChange }: HoldFieldProps) {
  // Null means nothing is being edited and the stored value shows. An emptied field is an empty
  // string, not null, so `??` keeps it empty instead of bringing the number back.
  const [draft, setDraft] = useState<string | null>(null);
  return (
    <span className="field">
      <input
        type="number"
        {...holdBounds}
        value={draft ?? holdMs}
        aria-label={label}
        onChange={({ target }) => {
          // The raw text is kept, not the parsed number, so that the clamped value coming back
          // through `holdMs` can't replace it in mid-edit. Leaving the field drops the draft and
          // reveals what was stored.
          setDraft(target.value);
          // `valueAsNumber` is NaN while the field is empty, and that goes through the clamp too.
          onChange(clampHoldMs(target.valueAsNumber));
        }}
        onBlur={() => setDraft(null)}
      />
    </span>
  );
}
