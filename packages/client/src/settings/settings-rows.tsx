/** What every settings panel is made of: sections, rows, and the controls that several of them share. */
import { ChevronDown } from 'lucide-react';
import { type ComponentProps, type ReactNode, useId } from 'react';
import type { Language, Localize, LocalizedText } from '../base/localized-text.ts';
import type { SettingsPatch, TimerSettings } from '../records/settings/timer-settings.ts';
import { Button } from '../ui/controls/buttons.tsx';
import { ToggleSwitch } from '../ui/controls/toggle-switch.tsx';
import type { SettingField } from './settings-schema.ts';
import '../ui/controls/field.css';
import './settings-rows.css';

/** Stores a change; what it returns ends when the change is stored or refused. */
export type ChangeSettings = (patch: SettingsPatch) => unknown;

export interface SettingsPanelProps {
  settings: TimerSettings;
  onChange: ChangeSettings;
  language: Language;
  /** Picks the texts of `language`. */
  localize: Localize;
}

export interface SettingsSectionProps extends ComponentProps<'section'> {
  title?: string;
  headerControl?: ReactNode;
}

export function SettingsSection({ title, headerControl, children, ...attributes }: SettingsSectionProps) {
  return (
    <section className="settings-section" {...attributes}>
      {(title || headerControl) && (
        <header className="settings-section-header">
          {title && <h4>{title}</h4>}
          {headerControl}
        </header>
      )}
      {children}
    </section>
  );
}

export interface LabelledRowProps {
  label: string;
  hint?: ReactNode;
  disabled?: boolean;
  children: ReactNode;
  'data-setting-id'?: string;
}

/** What it is on the left, its value on the right, and where it needs one a sentence below. */
export function LabelledRow({ label, hint, disabled = false, children, ...attributes }: LabelledRowProps) {
  const id = useId();
  return (
    <div className="settings-row" data-disabled={disabled ? '' : undefined} {...attributes}>
      <span id={id}>{label}</span>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out like this in every web view. */}
      <div
        className="settings-control"
        role="group"
        aria-labelledby={id}
        aria-describedby={hint ? `${id}-hint` : undefined}
      >
        {children}
      </div>
      {hint && (
        <small id={`${id}-hint`} className="settings-hint">
          {hint}
        </small>
      )}
    </div>
  );
}

export interface SettingsRowProps extends Omit<LabelledRowProps, 'data-setting-id'> {
  field: SettingField;
}

export function SettingsRow({ field, ...row }: SettingsRowProps) {
  return <LabelledRow data-setting-id={field.id} {...row} />;
}

export interface BooleanSettingRowProps extends Omit<SettingsRowProps, 'children'> {
  value: boolean;
  onChange: (value: boolean) => void;
}

export function BooleanSettingRow({ value, onChange, ...row }: BooleanSettingRowProps) {
  return (
    <SettingsRow {...row}>
      <ToggleSwitch value={value} onChange={onChange} ariaLabel={row.label} disabled={row.disabled} />
    </SettingsRow>
  );
}

export interface SettingSelectProps<Value extends string | number> {
  label: string;
  value: Value;
  options: readonly { value: Value; label: string; lang?: string }[];
  onChange: (value: Value) => void;
  disabled?: boolean;
}

/** The system's own list, which every phone shows in the way its owner knows. */
export function SettingSelect<Value extends string | number>(props: SettingSelectProps<Value>) {
  const { label, value, options, onChange, disabled } = props;
  return (
    <span className="select">
      <select
        aria-label={label}
        value={value}
        disabled={disabled}
        onChange={(event) => {
          const option = options[event.target.selectedIndex];
          if (option) onChange(option.value);
        }}
      >
        {options.map((option) => (
          <option key={option.value} value={option.value} lang={option.lang}>
            {option.label}
          </option>
        ))}
      </select>
      <ChevronDown className="icon chevron" aria-hidden="true" />
    </span>
  );
}

const resetText: LocalizedText = { en: 'Reset defaults', zh: '恢复默认' };

export interface ResetDefaultsButtonProps {
  onReset: () => void;
  localize: Localize;
  title?: string;
  className?: string;
  disabled?: boolean;
}

export function ResetDefaultsButton({ onReset, localize, ...attributes }: ResetDefaultsButtonProps) {
  return (
    <Button onClick={onReset} {...attributes}>
      {localize(resetText)}
    </Button>
  );
}
