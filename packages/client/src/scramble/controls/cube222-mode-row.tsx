/*
 * Shows one or two selects for the 2x2x2: the type of scramble, and the style where it makes a
 * difference. It keeps no state; both values come from the props and choices go back through the
 * callbacks.
 */
import { type Language, localizer } from '../../base/localized-text.ts';
import { scramble222Types } from '../../records/settings/scramble-222-types.ts';
import type { Scramble222Mode, Scramble222Type } from '../../records/settings/timer-settings.ts';
import { CompactSelect, type CompactSelectItem } from '../../ui/popups/compact-select.tsx';
import './cube222-mode-row.css';

const scramble222Texts = {
  modeAriaLabel: { en: '2x2 scramble style', zh: '2x2 打乱口径' },
  modeLabel: { en: 'style', zh: '口径' },
  optimal: { en: 'Optimal', zh: '最优' },
  type: { en: 'Type', zh: '类型' },
  typeAriaLabel: { en: '2x2 scramble type', zh: '2x2 打乱类型' },
  wca11Move: { en: 'WCA 11-move', zh: 'WCA 11 步' },
};

export interface Cube222ModeRowProps {
  mode: Scramble222Mode;
  type: Scramble222Type;
  /**
   * Limits the choices but does not order them; the order comes from `scramble222Types`.
   */
  typeOptions: readonly Scramble222Type[];
  /** Generated case sets have one length; official ones come in both styles. */
  showModeWithSpecialType: boolean;
  onModeChange: (mode: Scramble222Mode) => void;
  onTypeChange: (type: Scramble222Type) => void;
  language: Language;
  /**
   * Locks both selects together.
   */
  disabled?: boolean;
}

/** What the 2x2x2 is scrambled to, and in which style. */
export function Cube222ModeRow({ mode, typeOptions, language, disabled = false, ...props }: Cube222ModeRowProps) {
  const localize = localizer(language);
  // A type that is not on offer shows as `full`. This changes the display only: `onTypeChange` is
  // not called, so the caller still holds the old value. The style select goes by the corrected
  // type, and therefore appears in this case too.
  const type = typeOptions.includes(props.type) ? props.type : 'full';
  const types = scramble222Types
    .filter(({ id }) => typeOptions.includes(id))
    .map(({ id, label }) => ({ value: id, label: localize(label) }));
  // The values are what the caller stores, and the labels are only for show: `wca` reads as the
  // 11-move style.
  const modes: CompactSelectItem<Scramble222Mode>[] = [
    { value: 'optimal', label: localize(scramble222Texts.optimal) },
    { value: 'wca', label: localize(scramble222Texts.wca11Move) },
  ];
  return (
    <div className="cube222-mode-row" data-no-timer="">
      <span className="cube222-mode-label">{localize(scramble222Texts.type)}</span>
      <CompactSelect
        label={types.find(({ value }) => value === type)?.label}
        ariaLabel={localize(scramble222Texts.typeAriaLabel)}
        items={types}
        value={type}
        onChange={props.onTypeChange}
        disabled={disabled}
        dataNoTimer
      />
      {(type === 'full' || props.showModeWithSpecialType) && (
        <CompactSelect
          label={modes.find(({ value }) => value === mode)?.label}
          ariaLabel={localize(scramble222Texts.modeAriaLabel)}
          items={modes}
          value={mode}
          onChange={props.onModeChange}
          disabled={disabled}
          dataNoTimer
        />
      )}
    </div>
  );
}
