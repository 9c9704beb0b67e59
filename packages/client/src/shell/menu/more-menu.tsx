import {
  ChartColumn,
  Ellipsis,
  EyeOff,
  Footprints,
  Languages,
  Lightbulb,
  Link,
  ListOrdered,
  type LucideIcon,
  Maximize,
  Minimize,
  Printer,
  SquarePen,
  Target,
  Trash2,
} from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { IconButton } from '../../ui/controls/buttons.tsx';
import { atOnce } from '../../ui/dialogs/page-layer.ts';
import { menuItemsOf, moveFocusByKey } from '../../ui/popups/menu-keys.ts';
import { PopupPanel } from '../../ui/popups/popup-panel.tsx';
import { placeBeside } from '../../ui/popups/popup-placement.ts';
import { useDismissOnOutside } from '../../ui/popups/use-dismiss-on-outside.ts';
import type { MoreMenuActionId, MoreMenuItem } from './more-menu-actions.ts';
import '../../ui/popups/menu.css';

export interface MoreMenuProps {
  items: readonly MoreMenuItem[];
  label: string;
  className?: string;
  disabled?: boolean;
  viewportBottomInset?: number;
  /** Given, the owner keeps the state and follows `onOpenChange`. */
  open?: boolean | undefined;
  onOpenChange?: (open: boolean) => void;
}

const icons: Readonly<Record<MoreMenuActionId, LucideIcon>> = {
  'more.marks': Footprints,
  'more.stats-mobile': ChartColumn,
  'more.language-mobile': Languages,
  'more.drill': Target,
  'more.bld-helper': EyeOff,
  'more.fullscreen': Maximize,
  'more.manual-entry': SquarePen,
  'more.replay': Link,
  'more.solver': Lightbulb,
  'more.bulk': ListOrdered,
  'more.print': Printer,
  'more.clear-event': Trash2,
};

export const moreMenuIcon = (id: MoreMenuActionId, active: boolean): LucideIcon =>
  id === 'more.fullscreen' && active ? Minimize : icons[id];

const menuGapPx = 4;

/** What the timer's toolbar has no room for. */
export function MoreMenu(props: MoreMenuProps) {
  const { items, label, disabled = false, viewportBottomInset = 0 } = props;
  const [ownOpen, setOwnOpen] = useState(false);
  const isOpen = props.open ?? ownOpen;
  const trigger = useRef<HTMLButtonElement>(null);
  const panel = useRef<HTMLDivElement>(null);
  const shown = items.filter(({ visible }) => visible);
  const shownIds = shown.map(({ id }) => id).join();

  const request = (next: boolean) => {
    if (props.open === undefined) setOwnOpen(next);
    props.onOpenChange?.(next);
  };
  useDismissOnOutside(isOpen, () => request(false), panel, trigger);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only becoming disabled closes the menu.
  useEffect(() => {
    if (disabled && isOpen) request(false);
  }, [disabled, isOpen]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: other entries begin at the first again.
  useEffect(() => {
    if (!isOpen) return;
    const frame = requestAnimationFrame(() => menuItemsOf(panel.current)[0]?.focus());
    return () => cancelAnimationFrame(frame);
  }, [isOpen, shownIds]);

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
          if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return;
          event.preventDefault();
          event.stopPropagation();
          request(true);
        }}
      />
      {isOpen && (
        <PopupPanel
          anchor={trigger}
          panel={panel}
          place={(menu) =>
            placeBeside(menu, trigger.current, { gap: menuGapPx, align: 'end', bottomInset: viewportBottomInset })
          }
          className="menu"
          role="menu"
          aria-label={label}
          data-no-timer=""
          onKeyDown={(event) => moveFocusByKey(event, menuItemsOf(panel.current))}
        >
          {shown.map((item) => {
            const Icon = moreMenuIcon(item.id, item.active);
            return (
              <button
                key={item.id}
                type="button"
                role="menuitem"
                className={`${item.active ? 'active' : ''} ${item.danger ? 'is-danger' : ''}`}
                aria-current={item.active || undefined}
                disabled={item.disabled || !item.onSelect}
                onClick={() => {
                  // Closed first, so that what the action opens or asks finds the focus on the trigger.
                  atOnce(() => request(false));
                  item.onSelect?.();
                }}
              >
                <Icon className="icon" aria-hidden="true" />
                {item.label}
              </button>
            );
          })}
        </PopupPanel>
      )}
    </>
  );
}
