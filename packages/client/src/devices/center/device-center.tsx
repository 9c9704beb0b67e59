/*
 * Draws one button for a list of timing devices, which either opens a menu of them or acts for one
 * device at once. The items decide anew on each render which of the two it is, while a hook keeps
 * whether the menu is open. A press on a row and a direct press end in the same function, which
 * asks for the menu to close and then calls the item's own callback. Two refs tie button and panel
 * together for placing the menu, moving the focus in it and telling a press outside.
 */
import { Bluetooth } from 'lucide-react';
import { type ReactNode, useRef } from 'react';
import { IconButton } from '../../ui/controls/buttons.tsx';
import { atOnce } from '../../ui/dialogs/page-layer.ts';
import { menuItemsOf, moveFocusByKey } from '../../ui/popups/menu-keys.ts';
import { PopupPanel } from '../../ui/popups/popup-panel.tsx';
import { placeBeside } from '../../ui/popups/popup-placement.ts';
import { type ControllableOpen, useControllableOpen } from '../../ui/popups/use-controllable-open.ts';
import { useDismissOnOutside } from '../../ui/popups/use-dismiss-on-outside.ts';
import { DeviceKindIcon } from '../device-pieces.tsx';
import type { TimerDeviceKind } from '../input-adapters.ts';
import '../../ui/popups/menu.css';
import './device-center.css';

export interface DeviceCenterItem {
  readonly id: string;
  readonly kind: TimerDeviceKind;
  readonly label: string;
  readonly detail?: string | undefined;
  /**
   * Marks the row and the whole button; an enabled smart cube that is active also takes the button
   * over, so that its menu no longer opens.
   */
  readonly active: boolean;
  readonly disabled?: boolean;
  readonly icon?: ReactNode;
  readonly onSelect: () => void;
}

/**
 * The id is left out because the component sets its own, which would win over one passed in.
 */
export interface DeviceCenterProps extends Omit<ControllableOpen, 'id'> {
  items: readonly DeviceCenterItem[];
  ariaLabel: string;
  menuLabel: string;
  className?: string;
  /** A menu of one row is skipped. */
  directSingleItem?: boolean;
  /**
   * Rendered beside the button in the same wrapper, so it disappears too when there are no items.
   */
  children?: ReactNode;
}

/** The button that leads to the timing devices: to their menu, or straight to a connected cube. */
export function DeviceCenter(props: DeviceCenterProps) {
  const { items, ariaLabel, menuLabel, className = '', directSingleItem = false, children } = props;
  const [isOpen, request] = useControllableOpen({ ...props, id: 'timer.device-menu' });
  const trigger = useRef<HTMLButtonElement>(null);
  const panel = useRef<HTMLDivElement>(null);
  // The trigger is handed over with the panel: if a press on it counted as outside, the menu would
  // close and the click that follows would open it again.
  useDismissOnOutside(isOpen, (reason) => request(false, reason), panel, trigger);
  // Has to stay below the hooks, since React needs the same hooks on every render, also when the
  // list becomes empty.
  if (items.length === 0) return null;

  // A lone item is taken even if it is inactive or disabled, and a disabled one then disables the
  // button. Otherwise the first active, enabled cube is taken: with a connected cube among three
  // rows, a press goes to the cube.
  const direct =
    directSingleItem && items.length === 1
      ? items[0]
      : items.find(({ kind, active, disabled }) => kind === 'smart-cube' && active && !disabled);
  const choose = (item: DeviceCenterItem) => {
    // Closed first, so that the dialog finds the focus on the trigger and gives it back there.
    atOnce(() => request(false, 'select'));
    item.onSelect();
  };

  return (
    <div className={`device-center ${className}`} data-active={items.some(({ active }) => active)} data-no-timer="">
      <IconButton
        ref={trigger}
        label={direct?.label ?? ariaLabel}
        icon={Bluetooth}
        disabled={direct?.disabled}
        aria-haspopup={direct ? 'dialog' : 'menu'}
        aria-expanded={direct ? undefined : isOpen}
        onClick={() => (direct ? choose(direct) : request(!isOpen, 'trigger'))}
      />
      {isOpen && (
        <PopupPanel
          anchor={trigger}
          panel={panel}
          place={(menu) => placeBeside(menu, trigger.current, { gap: 4, align: 'end' })}
          firstFocus={(menu) => menuItemsOf(menu)[0]}
          className="menu device-center-menu"
          role="menu"
          aria-label={menuLabel}
          data-no-timer=""
          onKeyDown={(event) => moveFocusByKey(event, menuItemsOf(panel.current))}
        >
          {items.map((item) => (
            <button
              key={item.id}
              type="button"
              role="menuitem"
              className={item.active ? 'active' : undefined}
              aria-current={item.active || undefined}
              disabled={item.disabled}
              onClick={() => choose(item)}
            >
              {item.icon ?? <DeviceKindIcon kind={item.kind} />}
              <span>
                <b>{item.label}</b> {item.detail && <small>{item.detail}</small>}
              </span>
            </button>
          ))}
        </PopupPanel>
      )}
      {children}
    </div>
  );
}
