/*
 * Draws one select for each trigger column, whose popup offers the available columns and, in its
 * footer, a form for a typed size. Both ways end in the same step, which builds a new column list,
 * hands it to the parent and empties the text field. The component keeps only the typed text; the
 * columns come from the props, so a swap shows once the parent passes the new list back.
 */
import { useState } from 'react';
import { availableRollingColumns, replaceRollingColumn } from '../records/settings/rolling-column-choices.ts';
import {
  MAX_ROLLING_SIZE,
  normalizeRollingColumns,
  parseRollingColumn,
} from '../records/settings/rolling-column-keys.ts';
import { Button } from '../ui/controls/buttons.tsx';
import { ClearButton } from '../ui/controls/clear-button.tsx';
import { CompactSelect } from '../ui/popups/compact-select.tsx';
import type { RollingPickerLabels } from './stats-words.ts';
import '../ui/controls/field.css';
import './rolling-column-picker.css';

export interface RollingColumnPickerProps {
  /**
   * The whole list in use, from which a replacement is made; a column without a trigger still
   * counts here.
   */
  columns: readonly string[];
  /** The columns that get a trigger. */
  triggerColumns: readonly string[];
  labels: RollingPickerLabels;
  /**
   * Receives the full new list, not just the column that changed.
   */
  onColumnsChange: (columns: string[]) => void;
  variant?: 'header' | 'row';
  viewportBottomInset?: number;
}

/** The name of a rolling column, through which it is swapped for one of another size. */
export function RollingColumnPicker(props: RollingColumnPickerProps) {
  const { labels, variant = 'header', viewportBottomInset = 0 } = props;
  // One text for all triggers, since the state belongs to the picker and not to a single popup.
  const [customText, setCustomText] = useState('');
  const columns = normalizeRollingColumns(props.columns);
  // The typed number is cut to a whole one and read as an average, so 7.9 becomes ao7. What the
  // parser does not accept leaves this undefined.
  const typed = parseRollingColumn(`ao${Math.floor(Number(customText))}`)?.key;
  // A size that is already a column counts as no choice, which keeps the replace button disabled
  // and the same column from standing twice.
  const custom = typed && !columns.includes(typed) ? typed : undefined;

  const choose = (key: string, chosen: string) => {
    props.onColumnsChange(replaceRollingColumn(columns, key, chosen));
    setCustomText('');
  };

  return props.triggerColumns.map((key) => (
    <CompactSelect
      key={key}
      className={`rolling-picker--${variant}`}
      triggerClassName={variant === 'header' ? 'hao-head' : ''}
      popupClassName="rolling-picker-popup"
      label={key}
      ariaLabel={labels.changeColumn(key)}
      items={availableRollingColumns(columns).map((value) => ({ value, label: value }))}
      onChange={(chosen) => choose(key, chosen)}
      viewportBottomInset={viewportBottomInset}
      dataNoTimer
      footer={(close) => (
        <form
          className="rolling-picker-custom"
          noValidate
          onSubmit={(event) => {
            // Without this the browser would send the form itself and load the page anew.
            event.preventDefault();
            if (!custom) return;
            choose(key, custom);
            close();
          }}
        >
          <label className="field">
            <input
              type="number"
              inputMode="numeric"
              min={3}
              max={MAX_ROLLING_SIZE}
              placeholder={labels.customPlaceholder}
              aria-label={labels.customSize}
              value={customText}
              onChange={(event) => setCustomText(event.target.value)}
            />
            {customText && <ClearButton preserveFocus ariaLabel={labels.clear} onClick={() => setCustomText('')} />}
          </label>
          <Button type="submit" disabled={!custom}>
            {labels.replace}
          </Button>
        </form>
      )}
    />
  ));
}
