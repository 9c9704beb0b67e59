/*
 * Lays out the whole settings dialog of a local battle, from layout and timing to keys, devices
 * and appearance. It keeps no draft: each control sends a patch with its own field through
 * onChange, and what is shown comes back in through value. Key bindings travel separately, through
 * keys and onKeyChange. The scramble source, the devices and the warning are ready-made nodes that
 * are only put in their places.
 */
import type { ReactNode } from 'react';
import { type Language, localizer } from '../../../base/localized-text.ts';
import { LabelledRow, SettingSelect, SettingsSection } from '../../../settings/settings-rows.tsx';
import { appCopy } from '../../../ui/app-words.ts';
import { Slider } from '../../../ui/controls/slider.tsx';
import { ToggleSwitch } from '../../../ui/controls/toggle-switch.tsx';
import { TimerRoomDialog } from '../../../ui/dialogs/timer-room-dialog.tsx';
import {
  ENDLESS_INSPECTION_SEC,
  inspectionChoices,
  type LocalBattleSettings,
  precisionChoices,
} from '../battle-settings.ts';
import { BattleAppearance, type BattleAppearanceProps } from './battle-appearance.tsx';
import { BattleKeyBindings } from './battle-key-bindings.tsx';
import { battleWords as words } from './battle-words.ts';
import { ConfirmButton } from './confirm-button.tsx';
import './battle-dialogs.css';

/**
 * Extends the appearance props so that the dialog can spread its own props into the switch rows,
 * the layout controls and the appearance section.
 */
export interface BattleSettingsDialogProps extends BattleAppearanceProps {
  /** Where the scrambles come from. */
  source: ReactNode;
  /**
   * The index is the player id, so the first entry belongs to player 1.
   */
  keys: readonly string[];
  onKeyChange: (index: number, key: string) => void;
  devices?: ReactNode;
  warning: ReactNode;
  onReset: () => Promise<boolean>;
  onClose: () => void;
}

/**
 * Each name must be a boolean setting and also a key of battleWords, because SwitchRow uses it for
 * both the value and the label.
 */
type Switch = 'flipTopRow' | 'showImage' | 'syncStart' | 'hideTime';

/**
 * The computed key makes a patch of a single field, such as { hideTime: true }.
 */
function SwitchRow({ field, language, value, onChange }: BattleAppearanceProps & { field: Switch }) {
  const label = words[field][language];
  return (
    <LabelledRow label={label}>
      <ToggleSwitch value={value[field]} ariaLabel={label} onChange={(on) => onChange({ [field]: on })} />
    </LabelledRow>
  );
}

/**
 * Only two players can choose a layout. The switch for the top row appears when there is a top
 * row: with three or more players, or with two face to face. Two players side by side both sit in
 * the bottom row, so there is nothing to rotate.
 */
function BattleLayoutControls(props: BattleAppearanceProps) {
  const { language, playerCount, value, onChange } = props;
  return (
    <>
      {playerCount === 2 && (
        <LabelledRow label={words.layout[language]}>
          <div className="toggle-set">
            {(['versus', 'side'] as const).map((layout) => (
              <button
                key={layout}
                type="button"
                aria-pressed={value.layout === layout}
                onClick={() => onChange({ layout })}
              >
                {words[layout][language]}
              </button>
            ))}
          </div>
        </LabelledRow>
      )}
      {(playerCount > 2 || value.layout === 'versus') && <SwitchRow {...props} field="flipTopRow" />}
    </>
  );
}

/**
 * Shows the smallest step of the display: 2 decimals give 10 ** -2, labelled 0.01s, and 3 give
 * 0.001s.
 */
const precisionLabel = (decimals: LocalBattleSettings['precision']) => `${(10 ** -decimals).toFixed(decimals)}s`;

/**
 * Two values are not plain durations: 0 reads as off, and the endless choice as ∞. Any other, say
 * 15, reads 15s.
 */
const inspectionLabel = (seconds: number, language: Language) =>
  seconds === 0 ? words.off[language] : seconds === ENDLESS_INSPECTION_SEC ? '∞' : `${seconds}s`;

/**
 * The hold time is kept in milliseconds and shown in seconds, so 300 reads 0.30s. The sliders
 * report on commit. Resetting goes through a confirm button, which is given onClose as its
 * follow-up.
 */
export function BattleSettingsDialog(props: BattleSettingsDialogProps) {
  const { language, value, onChange, onClose } = props;
  const localize = localizer(language);
  return (
    <TimerRoomDialog title={appCopy[language].settings} language={language} className="battle-dialog" onClose={onClose}>
      {props.warning}
      <SettingsSection>
        <BattleLayoutControls {...props} />
        {props.source}
        <LabelledRow label={localize(words.precision)}>
          <SettingSelect
            label={localize(words.precision)}
            value={value.precision}
            options={precisionChoices.map((choice) => ({ value: choice, label: precisionLabel(choice) }))}
            onChange={(precision) => onChange({ precision })}
          />
        </LabelledRow>
        <LabelledRow label={localize(words.inspection)}>
          <SettingSelect
            label={localize(words.inspection)}
            value={value.inspectionSec}
            options={inspectionChoices.map((choice) => ({ value: choice, label: inspectionLabel(choice, language) }))}
            onChange={(inspectionSec) => onChange({ inspectionSec })}
          />
        </LabelledRow>
        <LabelledRow label={localize(words.hold)}>
          <Slider
            {...{ min: 0, max: 1000, step: 50 }}
            value={value.holdMs}
            ariaLabel={localize(words.hold)}
            format={(ms) => `${(ms / 1000).toFixed(2)}s`}
            onCommit={(holdMs) => onChange({ holdMs })}
          />
        </LabelledRow>
        <SwitchRow {...props} field="showImage" />
        <SwitchRow {...props} field="syncStart" />
        <SwitchRow {...props} field="hideTime" />
      </SettingsSection>
      <BattleKeyBindings language={language} keys={props.keys} onChange={props.onKeyChange} />
      {props.devices}
      <BattleAppearance {...props} />
      <div className="battle-dialog-foot">
        <ConfirmButton label={localize(words.resetAll)} language={language} action={props.onReset} onDone={onClose} />
      </div>
    </TimerRoomDialog>
  );
}
