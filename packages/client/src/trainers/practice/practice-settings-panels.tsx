/** The settings of practice: a target time for each event, a daily goal, and the simulated round. */
import { Target } from 'lucide-react';
import { type ComponentProps, useEffect, useEffectEvent, useState } from 'react';
import type { Localize, LocalizedText } from '../../base/localized-text.ts';
import { type TimerEventId, timerEventName } from '../../catalogue/timer-events.ts';
import { formatCentiDuration, parseDurationText, parsePositiveInt } from '../../records/results/round-format.ts';
import type { PracticeSettings, RoundFormat, RoundSettings } from '../../records/settings/timer-settings.ts';
import { type ChangeSettings, SettingSelect, SettingsRow, SettingsSection } from '../../settings/settings-rows.tsx';
import { getSettingField } from '../../settings/settings-schema.ts';
import { BoolToggle } from '../../ui/controls/bool-toggle.tsx';
import './practice.css';

const texts = {
  targetExample: { en: 'e.g. 0:10.50 (blank = off)', zh: '例：0:10.50（留空关闭）' },
  goalExample: { en: 'e.g. 50 (blank / 0 = off)', zh: '例：50（留空 / 0 关闭）' },
  off: { en: 'off', zh: '关闭' },
  none: { en: 'blank = none', zh: '留空 = 无' },
  cumulative: { en: 'cumulative', zh: '累计' },
  perAttempt: { en: 'per attempt', zh: '每把' },
};

/**
 * Listed in the order in which the select offers them; the id is what gets stored, the text is
 * only shown.
 */
const offeredFormats: readonly (readonly [RoundFormat, LocalizedText])[] = [
  ['ao5', { en: 'Average of 5', zh: '五次去头尾平均 (ao5)' }],
  ['mo3', { en: 'Mean of 3', zh: '三次均值 (mo3)' }],
  ['bo3', { en: 'Best of 3', zh: '三次取最好 (bo3)' }],
  ['bo1', { en: 'Best of 1', zh: '一次 (bo1)' }],
];

/**
 * The result has the shape that SettingsRow takes as props, so it can be spread; the label serves
 * again as the aria-label of the control inside.
 */
function rowOf(id: string, localize: Localize) {
  const field = getSettingField(id);
  return { field, label: localize(field.copy) };
}

/**
 * Translates between the text in a field and the stored number. An undefined from read means that
 * the text holds no usable value, which TypedValue passes on as null.
 */
interface Notation {
  read(text: string): number | undefined;
  write(value: number | null): string;
}

const duration: Notation = { read: parseDurationText, write: formatCentiDuration };
/**
 * The || also catches 0, so typing "0" gives undefined, is committed as null and turns the setting
 * off. Null in turn is written as a blank field, not as the word "null".
 */
const count: Notation = { read: (text) => parsePositiveInt(text) || undefined, write: (value) => String(value ?? '') };

interface TypedValueProps extends Omit<ComponentProps<'input'>, 'value'> {
  value: number | null;
  notation: Notation;
  wide?: boolean;
  /**
   * Called only after something was typed; null means off.
   */
  onCommit: (value: number | null) => void;
}

/** Keeps what is typed until Enter, or until it is left or taken away; a text that can't be read turns the setting off. */
function TypedValue({ value, notation, wide = false, onCommit, ...input }: TypedValueProps) {
  // Undefined means that nobody is typing, and the stored value is shown. An emptied field is a
  // typed text too, and stays empty until it is committed.
  const [typed, setTyped] = useState<string>();
  const commit = () => {
    // Passing through the field without typing must not save anything. The check also stops a
    // second save when Enter is followed by the loss of focus, as the draft is gone by then.
    if (typed !== undefined) onCommit(notation.read(typed) ?? null);
    // From here on the field shows the stored value again, in the notation's own spelling.
    setTyped(undefined);
  };
  // A field that goes away with its dialog is never told that it lost the focus.
  const commitAtLast = useEffectEvent(commit);
  // The empty list keeps the cleanup for the unmount; with commit as a dependency it would run
  // after each keystroke's render. The effect event still sees the latest draft and onCommit.
  useEffect(() => () => commitAtLast(), []);
  return (
    <label className={`field practice-field ${wide ? 'practice-field--wide' : ''}`}>
      <input
        autoComplete="off"
        enterKeyHint="done"
        {...input}
        value={typed ?? notation.write(value)}
        onChange={({ target }) => setTyped(target.value)}
        onBlur={commit}
        onKeyDown={({ key }) => key === 'Enter' && commit()}
      />
    </label>
  );
}

export interface TargetTimeFieldProps {
  value: PracticeSettings;
  event: TimerEventId;
  onChange: ChangeSettings;
  localize: Localize;
}

/**
 * The target belongs to the given event, while the daily goal is one number for all events
 * together.
 */
export function TargetTimeField({ value, event, onChange, localize }: TargetTimeFieldProps) {
  const targetRow = rowOf('settings.training.target-time', localize);
  const goalRow = rowOf('settings.training.daily-goal', localize);
  // An event without an entry has no target.
  const targetMs = value.targetMsByEvent[event] ?? null;
  const goal = value.dailySolveGoal;
  const target = formatCentiDuration(targetMs) || localize(texts.off);
  const targetHint = {
    en: `${timerEventName(event, 'en')}: ${target}`,
    zh: `当前 ${timerEventName(event, 'zh')}：${target}`,
  };
  // A goal of 0 reads as off, just like null.
  const goalHint = goal ? { en: `${goal} solves/day (all events)`, zh: `每天 ${goal} 次（全部项目合计）` } : texts.off;
  // The function form works on the settings as they are when the change is applied, so targets of
  // other events are kept. Null removes the entry instead of storing it: turning off A in { A:
  // 10500, B: 20000 } leaves { B: 20000 }.
  const setTarget = (ms: number | null) =>
    onChange(({ targetMsByEvent: { [event]: _, ...others } }) => ({
      targetMsByEvent: ms === null ? others : { ...others, [event]: ms },
    }));

  // The target field is keyed by event. On a switch the old field unmounts and commits its draft
  // through the setTarget it was rendered with, so the time goes to the event it was typed for.
  // Without the key the draft would carry over to the next event.
  return (
    <>
      <SettingsRow
        {...targetRow}
        hint={
          <span className="practice-hint">
            <Target aria-hidden="true" />
            {localize(targetHint)}
          </span>
        }
      >
        <TypedValue
          key={event}
          wide
          aria-label={targetRow.label}
          placeholder={localize(texts.targetExample)}
          notation={duration}
          value={targetMs}
          onCommit={setTarget}
        />
      </SettingsRow>
      <SettingsRow {...goalRow} hint={localize(goalHint)}>
        <TypedValue
          wide
          type="number"
          min={0}
          step={1}
          aria-label={goalRow.label}
          placeholder={localize(texts.goalExample)}
          notation={count}
          value={goal}
          onCommit={(dailySolveGoal) => onChange({ dailySolveGoal })}
        />
      </SettingsRow>
    </>
  );
}

export interface RoundSimulationSettingsProps {
  value: RoundSettings;
  /**
   * Takes only the fields that change; each control below sends just its own.
   */
  onChange: (patch: Partial<RoundSettings>) => void;
  localize: Localize;
}

export function RoundSimulationSettings({ value, onChange, localize }: RoundSimulationSettingsProps) {
  const enabled = rowOf('settings.training.round-enabled', localize);
  const format = rowOf('settings.training.round-format', localize);
  const cutoff = rowOf('settings.training.round-cutoff', localize);
  const limit = rowOf('settings.training.round-time-limit', localize);
  // This setting has no row of its own: its select shares the row of the time limit, and a span
  // there carries its id.
  const basis = rowOf('settings.training.round-cumulative', localize);
  // map builds a new array on each render, so the push below does not touch offeredFormats.
  const formats = offeredFormats.map(([id, text]) => ({ value: id, label: localize(text) }));
  // A stored format that is not offered still runs, and so is shown.
  if (!formats.some((option) => option.value === value.format))
    formats.push({ value: value.format, label: value.format });
  // The cutoff and the time limit share these props: both are durations, and blank means none.
  const time = { notation: duration, placeholder: localize(texts.none) };

  // While the simulation is off, only the header with its toggle is shown. Switching it off sends
  // nothing but the flag, so the patch leaves format, cutoff and limit alone. The select for the
  // cumulative limit works with strings, so the boolean goes in as "true" or "false" and is
  // compared on the way back.
  return (
    <SettingsSection
      title={enabled.label}
      headerControl={
        <div data-setting-id={enabled.field.id}>
          <BoolToggle label="" ariaLabel={enabled.label} value={value.on} onChange={(on) => onChange({ on })} />
        </div>
      }
    >
      {value.on && (
        <>
          <SettingsRow {...format}>
            <SettingSelect
              label={format.label}
              value={value.format}
              options={formats}
              onChange={(id) => onChange({ format: id })}
            />
          </SettingsRow>
          <SettingsRow {...cutoff}>
            <TypedValue
              {...time}
              aria-label={cutoff.label}
              value={value.cutoffMs}
              onCommit={(cutoffMs) => onChange({ cutoffMs })}
            />
          </SettingsRow>
          <SettingsRow {...limit}>
            <TypedValue
              {...time}
              aria-label={limit.label}
              value={value.limitMs}
              onCommit={(limitMs) => onChange({ limitMs })}
            />
            <span data-setting-id={basis.field.id}>
              <SettingSelect
                label={basis.label}
                value={String(value.cumulative)}
                options={[
                  { value: 'true', label: localize(texts.cumulative) },
                  { value: 'false', label: localize(texts.perAttempt) },
                ]}
                onChange={(choice) => onChange({ cumulative: choice === 'true' })}
              />
            </span>
          </SettingsRow>
        </>
      )}
    </SettingsSection>
  );
}
