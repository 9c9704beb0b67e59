/*
 * A button that opens a menu whose list is loaded separately. The open state lives either here or
 * with the owner, and each way of opening or closing goes through `request`, which serves both
 * cases. The list is drawn once its code is there and there are items; until then only the button
 * shows.
 */
import { Ellipsis } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { late } from '../../base/late.ts';
import { IconButton } from '../../ui/controls/buttons.tsx';
import { useDismissOnOutside } from '../../ui/popups/use-dismiss-on-outside.ts';
import { useLatePopup } from '../../ui/popups/use-late-popup.ts';
import type { MoreMenuItem } from './more-menu-actions.ts';
import '../../ui/popups/menu.css';

export interface MoreMenuProps {
  /** The menu appears when there are any. */
  items: readonly MoreMenuItem[];
  label: string;
  className?: string;
  disabled?: boolean;
  viewportBottomInset?: number;
  /** Given, the owner keeps the state and follows `onOpenChange`. */
  open?: boolean | undefined;
  onOpenChange?: (open: boolean) => void;
}

/**
 * Wrapped by `late` at module level, so all menus share one loader.
 */
export const moreMenuList = late(async () => (await import('./more-menu-list.tsx')).MoreMenuList);

/** What the timer's toolbar has no room for. */
export function MoreMenu(props: MoreMenuProps) {
  const { items, label, disabled = false, viewportBottomInset = 0 } = props;
  const [ownOpen, setOwnOpen] = useState(false);
  // `??` lets an explicit `false` from the owner count; only an undefined `open` falls back to the
  // menu's own state.
  const isOpen = props.open ?? ownOpen;
  const trigger = useRef<HTMLButtonElement>(null);
  const panel = useRef<HTMLDivElement>(null);

  // With an owner, the menu's own state stays untouched: the owner is told, and nothing moves
  // until it passes a new `open`.
  const request = (next: boolean) => {
    if (props.open === undefined) setOwnOpen(next);
    props.onOpenChange?.(next);
  };
  useDismissOnOutside(isOpen, () => request(false), panel, trigger);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only becoming disabled closes the menu.
  useEffect(() => {
    // The button cannot be pressed while disabled, so a menu left open would have lost its toggle.
    if (disabled && isOpen) request(false);
  }, [disabled, isOpen]);
  const List = useLatePopup(moreMenuList, isOpen, () => request(false));

  return (
    <>
      <IconButton
        ref={trigger}
        className={props.className ?? 'icon-button'}
        label={label}
        icon={Ellipsis}
        disabled={disabled}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        data-no-timer=""
        onClick={() => request(!isOpen)}
        onKeyDown={(event) => {
          // Both arrows open the menu and never close it. Other keys pass through, so Enter and
          // Space still reach the button as a click.
          if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return;
          // Keeps the arrow key from scrolling the page.
          event.preventDefault();
          // Keeps the key from handlers further up, which could take it as a command of their own.
          event.stopPropagation();
          request(true);
        }}
      />
      {List && items.length > 0 && (
        <List {...{ items, label, viewportBottomInset, trigger, panel }} onClose={() => request(false)} />
      )}
    </>
  );
}
