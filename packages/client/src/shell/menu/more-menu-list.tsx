/*
 * Draws the open menu as a popup beside its trigger. Items arrive with their state already worked
 * out; here they get an icon, keyboard movement and a click that closes the menu before it acts.
 * The trigger and panel refs belong to the owner, which also needs them to notice a press outside.
 */
import {
  ChartColumn,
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
import { type RefObject, useEffect } from 'react';
import { atOnce } from '../../ui/dialogs/page-layer.ts';
import { menuItemsOf, moveFocusByKey } from '../../ui/popups/menu-keys.ts';
import { PopupPanel } from '../../ui/popups/popup-panel.tsx';
import { placeBeside } from '../../ui/popups/popup-placement.ts';
import type { MoreMenuActionId, MoreMenuItem } from './more-menu-actions.ts';

/**
 * A full record over the ids, so a row without an icon is a type error.
 */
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

/**
 * Only fullscreen changes its icon when active, to show that choosing it again leaves fullscreen.
 */
export const moreMenuIcon = (id: MoreMenuActionId, active: boolean): LucideIcon =>
  id === 'more.fullscreen' && active ? Minimize : icons[id];

const menuGapPx = 4;

export interface MoreMenuListProps {
  items: readonly MoreMenuItem[];
  label: string;
  viewportBottomInset: number;
  trigger: RefObject<HTMLElement | null>;
  panel: RefObject<HTMLDivElement | null>;
  onClose: () => void;
}

/** The entries of the open menu. */
export function MoreMenuList({ items, label, viewportBottomInset, trigger, panel, onClose }: MoreMenuListProps) {
  const shown = items.filter(({ visible }) => visible);
  // Joined to a string because effect dependencies are compared by identity: a new `items` array
  // with the same rows must not pull the focus back to the first entry. A row that only turns
  // active or disabled does not move it either.
  const shownIds = shown.map(({ id }) => id).join();
  // biome-ignore lint/correctness/useExhaustiveDependencies: other entries begin at the first again.
  useEffect(() => {
    // Waits for the next frame before it looks for the first entry. The cleanup cancels a frame
    // still pending, so a closed or changed menu does not take the focus late.
    const frame = requestAnimationFrame(() => menuItemsOf(panel.current)[0]?.focus());
    return () => cancelAnimationFrame(frame);
  }, [shownIds]);

  return (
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
        // `aria-current` becomes undefined instead of false, which leaves the attribute out. An
        // item without a handler is disabled as well, so it does not look usable.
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
              atOnce(() => onClose());
              // `item` is still held by this click handler, so the action can run though the menu
              // has been told to close.
              item.onSelect?.();
            }}
          >
            <Icon className="icon" aria-hidden="true" />
            {item.label}
          </button>
        );
      })}
    </PopupPanel>
  );
}
