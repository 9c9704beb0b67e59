/*
 * Shows the actions for one solve, either as a popup at the requested point or as a sheet above
 * the bottom edge. The solve's penalty and the listeners present decide which actions are offered,
 * and both variants share the same items, keys and attributes. The menu has no open state of its
 * own: it is open while mounted, and the owner has to remove it when onClose is called. Choosing
 * an action first returns the focus to the row and closes, and only then calls the listener.
 */
import { Check, Copy, type LucideIcon, MessageSquare, Trash2 } from 'lucide-react';
import { Fragment, type KeyboardEvent, type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import type { Language } from '../base/localized-text.ts';
import { formatSolveResult } from '../records/results/solve-results.ts';
import type { Penalty, SolveRecord } from '../records/timer-records.ts';
import { inPageLayer } from '../ui/dialogs/page-layer.ts';
import { menuItemsOf, moveFocusByKey } from '../ui/popups/menu-keys.ts';
import { PopupPanel } from '../ui/popups/popup-panel.tsx';
import { clampBetween, type PopupPlacement, viewportRect } from '../ui/popups/popup-placement.ts';
import { useDismissOnOutside } from '../ui/popups/use-dismiss-on-outside.ts';
import {
  HISTORY_QUICK_ACTION_LABELS,
  type HistoryQuickAction,
  type HistoryQuickActionId,
  historyQuickActionStates,
} from './history-actions.ts';
import { historyWords } from './history-words.ts';
import type { PagePoint } from './use-long-press.ts';
import '../ui/popups/menu.css';
import './history-quick-menu.css';

export type QuickMenuVariant = 'popup' | 'sheet';

export interface QuickMenuRequest extends PagePoint {
  readonly solveId: string;
  /** The row that asked, and gets the focus back. */
  readonly row: RefObject<HTMLElement | null>;
}

/** The menu offers what has a listener. */
export interface QuickMenuActions {
  onChangePenalty: ((solve: SolveRecord, penalty: Penalty) => void) | undefined;
  onComment: ((solve: SolveRecord, index: number) => void) | undefined;
  /**
   * The one action that is always there, so it has no flag among those passed to
   * historyQuickActionStates.
   */
  onCopyScramble: (solve: SolveRecord) => void;
  onDelete: ((solve: SolveRecord) => void) | undefined;
}

export interface HistoryQuickMenuProps {
  actions: QuickMenuActions;
  solve: SolveRecord;
  index: number;
  language: Language;
  request: QuickMenuRequest;
  variant: QuickMenuVariant;
  viewportBottomInset: number;
  onClose: () => void;
}

/**
 * Kept free on all four sides of the visible area.
 */
const QUICK_MENU_EDGE_PX = 8;

/** The other penalties are their own picture. */
const quickActionIcon: Readonly<Partial<Record<HistoryQuickActionId, LucideIcon>>> = {
  'history.quick.penalty-ok': Check,
  'history.quick.comment': MessageSquare,
  'history.quick.copy-scramble': Copy,
  'history.quick.delete': Trash2,
};

/**
 * The penalty is asked first, so an action that has one belongs there even if it is marked as
 * danger. A line is drawn wherever this name changes between neighbours.
 */
const groupOf = ({ penalty, danger }: HistoryQuickAction) => (penalty ? 'penalty' : danger ? 'danger' : 'other');

/**
 * The area the menu may fill. In a view from 0 to 800 with an inset of 60, top is 8 and bottom
 * 732. An inset larger than the view would put bottom above top; the maximum then makes the height
 * 0 and not negative.
 */
function menuRoom(bottomInset: number) {
  const view = viewportRect();
  const top = view.top + QUICK_MENU_EDGE_PX;
  const bottom = Math.max(top, view.bottom - QUICK_MENU_EDGE_PX - bottomInset);
  return { top, bottom, left: view.left + QUICK_MENU_EDGE_PX, right: view.right - QUICK_MENU_EDGE_PX };
}

/** At the point, or as near to it as all of the menu is seen. */
function placeAt({ x, y }: PagePoint, menu: HTMLElement, bottomInset: number): PopupPlacement {
  // The scroll sizes count content that a maximum size cuts off. For a menu 200 wide in a view of
  // 375, right is 367, so a point at x = 350 puts its left edge at 167.
  const { top, bottom, left, right } = menuRoom(bottomInset);
  return {
    left: clampBetween(x, left, right - menu.scrollWidth),
    top: clampBetween(y, top, bottom - menu.scrollHeight),
    maxWidth: Math.max(0, right - left),
    maxHeight: bottom - top,
  };
}

/** The menu belongs to a place on the screen, so it goes when anything but itself moves. */
function useCloseWhenMoved(menu: RefObject<HTMLElement | null>, onClose: () => void): void {
  const close = useEffectEvent(onClose);
  useEffect(() => {
    // Scroll events of inner elements do not bubble, so the listeners have to capture to hear the
    // list scroll. The visual viewport is heard as well because zooming and an on-screen keyboard
    // can change it alone; it may be null.
    const listening = new AbortController();
    // Scrolling a long menu has the menu itself as its target and must not close it.
    const moved = ({ target }: Event) => target === menu.current || close();
    for (const source of [window, window.visualViewport])
      for (const type of ['resize', 'scroll'])
        source?.addEventListener(type, moved, { capture: true, signal: listening.signal });
    // One abort removes all four listeners, two types on each of two sources.
    return () => listening.abort();
  }, [menu]);
}

/** The quick actions of one solve: at the pointer, or on a phone as a sheet from the bottom edge. */
export function HistoryQuickMenu(props: HistoryQuickMenuProps) {
  const { actions, solve, index, language, request, variant, onClose } = props;
  const words = historyWords[language];
  // A negative inset would push the sheet below the edge of the screen.
  const inset = Math.max(0, props.viewportBottomInset);
  const menu = useRef<HTMLDivElement>(null);
  const sheet = useRef<HTMLDivElement>(null);
  // The dimmed page counts as inside and closes by its click: closed by the press, the click would reach a row.
  useDismissOnOutside(true, onClose, variant === 'sheet' ? sheet : menu, request.row);
  useCloseWhenMoved(menu, onClose);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a menu asked for anew begins at its first item.
  useEffect(() => {
    // Focusing waits for the next frame, and a menu that goes before then cancels it. It must not
    // scroll the page, since useCloseWhenMoved would take that scroll as a reason to close.
    const frame = requestAnimationFrame(() => menuItemsOf(menu.current)[0]?.focus({ preventScroll: true }));
    return () => cancelAnimationFrame(frame);
  }, [request, variant]);

  const leave = () => {
    request.row.current?.focus({ preventScroll: true });
    onClose();
  };
  const run = ({ effect, penalty }: HistoryQuickAction) => {
    // Leaving comes first because a listener may open something that takes the focus; the other
    // way round, the row would take it back.
    leave();
    // The penalty decides before the effect does. The last branch deletes, so a new effect needs a
    // branch of its own above it.
    if (penalty) actions.onChangePenalty?.(solve, penalty);
    else if (effect === 'open-solve-comment') actions.onComment?.(solve, index);
    else if (effect === 'copy-scramble') actions.onCopyScramble(solve);
    else actions.onDelete?.(solve);
  };

  const offered = historyQuickActionStates({
    menuOpen: true,
    currentPenalty: solve.penalty,
    canChangePenalty: Boolean(actions.onChangePenalty),
    canComment: Boolean(actions.onComment),
    canDelete: Boolean(actions.onDelete),
  }).filter(({ disabled }) => !disabled);
  // Neighbours are compared after the disabled actions are gone, so a line stands only between two
  // drawn items and never at either end.
  const items = offered.map((action, place) => {
    const Icon = quickActionIcon[action.id];
    return (
      <Fragment key={action.id}>
        {place > 0 && groupOf(offered[place - 1]!) !== groupOf(action) && <hr />}
        <button
          type="button"
          role="menuitem"
          className={`${action.active ? 'active' : ''} ${action.danger ? 'is-danger' : ''}`}
          data-history-action-id={action.id}
          aria-current={action.active || undefined}
          title={action.penalty === 'DNS' ? words.didNotStart : undefined}
          onClick={() => run(action)}
        >
          {Icon ? (
            <Icon className="icon" aria-hidden="true" />
          ) : (
            <span className="menu-mark" aria-hidden="true">
              {action.penalty}
            </span>
          )}
          {HISTORY_QUICK_ACTION_LABELS[action.id][language]}
        </button>
      </Fragment>
    );
  });
  const attributes = {
    role: 'menu',
    'aria-label': words.moreActions,
    'data-no-timer': '',
    // The items are looked up at each key press, so the keys follow what is drawn at that moment.
    onKeyDown: (event: KeyboardEvent) => moveFocusByKey(event, menuItemsOf(menu.current)),
    onContextMenu: (event: { preventDefault(): void }) => event.preventDefault(),
  };

  if (variant === 'popup') {
    // Runs on the measured panel and takes the point from the request; the row is only the anchor.
    const place = (panel: HTMLElement) => placeAt(request, panel, inset);
    return (
      <PopupPanel anchor={request.row} panel={menu} place={place} className="menu history-quick-menu" {...attributes}>
        {items}
      </PopupPanel>
    );
  }
  // Read while drawing. It cannot go stale for long, because a resize or scroll of the view closes
  // the menu.
  const room = menuRoom(inset);
  return inPageLayer(
    <div ref={sheet} data-no-timer="">
      <div className="scrim" aria-hidden="true" onClick={leave} onContextMenu={attributes.onContextMenu} />
      <div
        ref={menu}
        className="menu menu--sheet history-quick-menu"
        style={{ bottom: inset, maxHeight: room.bottom - room.top }}
        {...attributes}
      >
        <span className="menu-heading" aria-hidden="true">
          #{index + 1} · {formatSolveResult(solve)}
        </span>
        {items}
      </div>
    </div>,
  );
}
