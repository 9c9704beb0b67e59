/*
 * Shows a dialog in which one OLL or PLL case is picked for drilling, or the running drill is
 * left. The chosen type and the search text are local state; the groups are worked out from both
 * on each render and handed to the grid, which calls back for each tile. Picking and exiting
 * report to the caller first and then close the dialog, while the close button reports no choice.
 */
import { ChevronDown } from 'lucide-react';
import { useRef, useState } from 'react';
import type { Language } from '../../base/localized-text.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { ClearButton } from '../../ui/controls/clear-button.tsx';
import { usePageScrollLock } from '../../ui/dialogs/modal-dismissal.ts';
import { TimerRoomDialog } from '../../ui/dialogs/timer-room-dialog.tsx';
import type { DrillRequest } from '../drill-scramble.ts';
import { CaseFace, CaseGrid } from './case-grid.tsx';
import { type CaseKind, caseGroups, casesOfKind, fullCaseName } from './case-groups.ts';
import { drillDialogLabels as labels } from './drill-dialog-labels.ts';
import '../../ui/controls/field.css';

export interface DrillCasePickerProps {
  /**
   * Undefined while no drill runs: the exit button is then absent and no tile is marked as
   * pressed.
   */
  activeCase: DrillRequest | undefined;
  initialType?: CaseKind;
  language: Language;
  /**
   * The dialog calls onClose right after this, so the handler need not close it.
   */
  onPick: (drill: DrillRequest) => void;
  onExit: () => void;
  onClose: () => void;
}

/** Chooses the one case that every scramble is to set up. */
export function DrillCasePicker({ activeCase, initialType, language, onPick, onExit, onClose }: DrillCasePickerProps) {
  // The running drill decides before initialType, and OLL is the last resort. The props count only
  // on the first render; afterwards the select alone changes the type.
  const [type, setType] = useState(activeCase?.type ?? initialType ?? 'oll');
  const [search, setSearch] = useState('');
  const searchField = useRef<HTMLInputElement>(null);
  usePageScrollLock();
  const groups = caseGroups(type, search);
  const closingAfter = (act: () => void) => () => {
    act();
    onClose();
  };
  // The clear button is rendered only while there is search text, so it vanishes with this click.
  // Focus goes to the field, where typing can go on.
  const clearSearch = () => {
    setSearch('');
    searchField.current?.focus();
  };

  // The count in the title is that of the whole type, not of the matches. The list is keyed by
  // type, so a switch mounts a new grid, which again starts with its first few groups.
  return (
    <TimerRoomDialog
      className="case-dialog"
      title={`${labels.title[language]} (${casesOfKind[type].length})`}
      language={language}
      onClose={onClose}
    >
      <div className="case-toolbar">
        <span className="select">
          <select
            aria-label={labels.typeLabel[language]}
            data-drill-type={type}
            value={type}
            onChange={({ target }) => {
              // The select hands over a plain string; the comparison narrows it to a CaseKind
              // without a cast.
              setType(target.value === 'pll' ? 'pll' : 'oll');
              // A search seldom fits both types: "21" finds an OLL but no PLL, and would leave the
              // list empty after the switch.
              setSearch('');
            }}
          >
            <option value="oll">OLL</option>
            <option value="pll">PLL</option>
          </select>
          <ChevronDown className="icon chevron" aria-hidden="true" />
        </span>
        {activeCase && <Button onClick={closingAfter(onExit)}>{`${labels.exit[language]} (${activeCase.id})`}</Button>}
        <label className="field">
          <input
            ref={searchField}
            type="search"
            aria-label={labels.searchLabel[language]}
            placeholder={labels.searchPlaceholder[type][language]}
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
          {search && <ClearButton ariaLabel={labels.clearSearch[language]} preserveFocus onClick={clearSearch} />}
        </label>
      </div>
      <div className="case-list" key={type}>
        {groups.length === 0 && <p role="status">{labels.noMatches[language]}</p>}
        <CaseGrid groups={groups}>
          {(trainerCase) => (
            <button
              key={trainerCase.id}
              type="button"
              className="case-tile"
              title={trainerCase.id}
              aria-label={fullCaseName(trainerCase)}
              aria-pressed={activeCase?.type === type && activeCase.id === trainerCase.id}
              data-drill-case={trainerCase.id}
              onClick={closingAfter(() => onPick({ id: trainerCase.id, type }))}
            >
              <CaseFace kind={type} trainerCase={trainerCase} />
            </button>
          )}
        </CaseGrid>
      </div>
      <footer className="case-actions">
        <Button onClick={onClose}>{labels.close[language]}</Button>
      </footer>
    </TimerRoomDialog>
  );
}
