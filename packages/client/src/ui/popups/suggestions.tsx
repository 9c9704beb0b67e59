/** The list that hangs under a search field. The focus stays in the field, whose arrow keys walk through the rows. */
import { type KeyboardEvent, type ReactNode, useId, useRef } from 'react';
import { PopupPanel } from './popup-panel.tsx';
import { placeUnderField } from './popup-placement.ts';
import { useDismissOnOutside } from './use-dismiss-on-outside.ts';
import './menu.css';
import './suggestions.css';

/** `isDue`: the list will show when an answer comes, unless the person has turned elsewhere by then. */
export function useSuggestions(isShown: boolean, setOpen: (open: boolean) => void, isDue = false) {
  const id = useId();
  /** The box around the field. */
  const area = useRef<HTMLDivElement>(null);
  const panel = useRef<HTMLDivElement>(null);
  useDismissOnOutside(isShown || isDue, () => setOpen(false), panel, area);

  function onKeyDown(event: KeyboardEvent<HTMLInputElement>): void {
    const rows = [...(panel.current?.querySelectorAll<HTMLElement>('[role="option"]') ?? [])];
    const at = rows.findIndex((row) => row.hasAttribute('data-reached'));
    const step = { ArrowDown: at + 1, ArrowUp: Math.max(at, 0) - 1 }[event.key];
    if (step !== undefined) {
      const next = rows.at(step % rows.length);
      setOpen(true);
      for (const row of rows) row.toggleAttribute('data-reached', row === next);
      next?.scrollIntoView({ block: 'nearest' });
      event.currentTarget.ariaActiveDescendantElement = next ?? null;
    } else if (event.key === 'Enter' && rows[at]) rows[at].click();
    else return;
    event.preventDefault();
  }

  const fieldAttributes = {
    role: 'combobox',
    'aria-autocomplete': 'list',
    'aria-expanded': isShown,
    'aria-controls': isShown ? id : undefined,
    autoComplete: 'off',
    spellCheck: false,
    onFocus: () => setOpen(true),
    onClick: () => setOpen(true),
    onKeyDown,
  } as const;
  /** A notice without rows may lie over what the person wants to press next. */
  const dismissNotice = () => panel.current?.querySelector('[role="option"]') || setOpen(false);
  return { id, area, panel, fieldAttributes, dismissNotice };
}

interface SuggestionsProps {
  of: ReturnType<typeof useSuggestions>;
  label: string | undefined;
  children: ReactNode;
}

export function Suggestions({ of: { id, area, panel, dismissNotice }, label, children }: SuggestionsProps) {
  return (
    <PopupPanel
      {...{ id, panel, anchor: area }}
      place={(list) => placeUnderField(list, area.current)}
      className="menu suggestions"
      role="listbox"
      aria-label={label}
      tabIndex={-1}
      data-no-timer=""
      onMouseDown={(event) => event.preventDefault()}
      onClick={dismissNotice}
    >
      {children}
    </PopupPanel>
  );
}

interface SuggestionProps {
  selected?: boolean;
  onPick: () => void;
  children: ReactNode;
}

export const Suggestion = ({ selected = false, onPick, children }: SuggestionProps) => (
  <button type="button" role="option" tabIndex={-1} aria-selected={selected} onClick={onPick}>
    {children}
  </button>
);
