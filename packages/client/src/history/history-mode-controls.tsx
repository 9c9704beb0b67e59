/** The controls of comparing and selecting: what turns a mode on, and the lines above and below the list. */
import { Ellipsis, Trash2 } from 'lucide-react';
import { useRef } from 'react';
import type { SolveRecord } from '../records/timer-records.ts';
import { Button, IconButton } from '../ui/controls/buttons.tsx';
import { menuItemsOf, moveFocusByKey } from '../ui/popups/menu-keys.ts';
import { PopupPanel } from '../ui/popups/popup-panel.tsx';
import { placeBeside } from '../ui/popups/popup-placement.ts';
import { useDismissOnOutside } from '../ui/popups/use-dismiss-on-outside.ts';
import type { CompareLabels } from './detail/compare-words.ts';
import type { HistoryWords } from './history-words.ts';
import type { HistoryModes } from './use-history-modes.ts';
import '../ui/popups/menu.css';

interface ModeProps {
  modes: HistoryModes;
  words: HistoryWords;
}

/** Two buttons, or on a narrow screen a menu of them. */
export function ModeSwitches({ modes, words, canSelect, narrow }: ModeProps & { canSelect: boolean; narrow: boolean }) {
  const trigger = useRef<HTMLButtonElement>(null);
  const menu = useRef<HTMLDivElement>(null);
  // The open state lives in modes but counts only while the screen is narrow. When it widens, the
  // menu goes even if overflowOpen is still true.
  const isMenuOpen = narrow && modes.overflowOpen;
  // The trigger is named beside the menu because it closes the menu itself: dismissed by the
  // press, the menu would be opened again by the click that follows.
  useDismissOnOutside(isMenuOpen, () => modes.showOverflow(false), menu, trigger);
  // Selecting is offered only where the picks can be deleted: HistoryPanel derives canSelect from
  // whether it has onBulkDelete. The const assertions keep the literal names, so that words can be
  // indexed by the mode and by its title key.
  const offered = canSelect ? (['compare', 'select'] as const) : (['compare'] as const);

  if (!narrow) {
    return offered.map((mode) => (
      <Button
        key={mode}
        tone={modes.mode === mode ? 'primary' : 'quiet'}
        title={words[`${mode}Title`]}
        aria-pressed={modes.mode === mode}
        onClick={() => modes.toggleMode(mode)}
      >
        {words[mode]}
      </Button>
    ));
  }
  return (
    <>
      <IconButton
        ref={trigger}
        className={`icon-button history-more ${modes.mode === 'none' ? '' : 'is-on'}`}
        label={words.moreActions}
        icon={Ellipsis}
        aria-haspopup="menu"
        aria-expanded={isMenuOpen}
        onClick={() => modes.showOverflow(!isMenuOpen)}
      />
      {isMenuOpen && (
        <PopupPanel
          anchor={trigger}
          panel={menu}
          place={(panel) => placeBeside(panel, trigger.current, { gap: 4, align: 'end' })}
          firstFocus={(panel) => menuItemsOf(panel)[0]}
          className="menu"
          role="menu"
          aria-label={words.moreActions}
          data-no-timer=""
          onKeyDown={(event) => moveFocusByKey(event, menuItemsOf(menu.current))}
        >
          {offered.map((mode) => (
            <button
              key={mode}
              type="button"
              role="menuitem"
              className={modes.mode === mode ? 'active' : ''}
              aria-current={modes.mode === mode || undefined}
              onClick={() => {
                // The item has to close the menu itself, since a press inside the menu is no press
                // outside.
                modes.showOverflow(false);
                modes.toggleMode(mode);
              }}
            >
              {words[mode]}
            </button>
          ))}
        </PopupPanel>
      )}
    </>
  );
}

/**
 * The status role lets a screen reader announce each new count without moving the focus.
 */
export const CompareSelectionStatus = ({ count, labels }: { count: number; labels: CompareLabels }) => (
  <p className="history-status" role="status">
    {labels.selected(count)}
  </p>
);

/**
 * HistoryPanel sets canCompare once useHistoryModes gives it a pair.
 */
export interface CompareActionBarProps {
  canCompare: boolean;
  labels: CompareLabels;
  onCancel: () => void;
  onCompare: () => void;
}

/**
 * Cancelling stays possible while the pair is incomplete; only comparing waits for it.
 */
export const CompareActionBar = ({ canCompare, labels, onCancel, onCompare }: CompareActionBarProps) => (
  <div className="history-action-bar">
    <Button onClick={onCancel}>{labels.cancel}</Button>
    <Button tone="primary" disabled={!canCompare} onClick={onCompare}>
      {labels.compareSelected}
    </Button>
  </div>
);

/**
 * The list in shown has already passed the filter. With 200 solves of which 12 match, the button
 * names 12 and hands just those to pickAll. Clearing is locked while a deletion runs, and when
 * nothing is picked.
 */
export const SelectionStatus = ({ modes, words, shown }: ModeProps & { shown: readonly SolveRecord[] }) => (
  <div className="history-status">
    <span role="status">{words.selected(modes.picked.size)}</span>
    <button type="button" className="history-link" onClick={() => modes.pickAll(shown)}>
      {words.selectAllVisible(shown.length)}
    </button>
    <button
      type="button"
      className="history-link"
      disabled={modes.deleting || modes.picked.size === 0}
      onClick={modes.pickNone}
    >
      {words.selectNone}
    </button>
  </div>
);

/**
 * The button is locked while modes.deleting is true, so a second press cannot ask for the same
 * deletion again, and it is locked with no picks. The question to the user is not asked here but
 * in the onDelete that HistoryPanel passes.
 */
export const SelectionActionBar = ({ modes, words, onDelete }: ModeProps & { onDelete: () => void }) => (
  <div className="history-action-bar">
    <Button onClick={modes.leave}>{words.cancel}</Button>
    <Button tone="danger" disabled={modes.deleting || modes.picked.size === 0} onClick={onDelete}>
      <Trash2 className="icon" aria-hidden="true" />
      {words.deleteSelected(modes.picked.size)}
    </Button>
  </div>
);
