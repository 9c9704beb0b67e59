/*
 * Supplies the timer's More menu with its items and keeps its open state in the root store. The
 * function that builds the items loads late, so the menu gets an empty list until it has arrived
 * and is drawn again afterwards.
 */
import { late } from '../../base/late.ts';
import { useLatePopup } from '../../ui/popups/use-late-popup.ts';
import { useMedia } from '../../ui/use-media.ts';
import { useApp, useCopy, useRoot, useTimerPhase } from '../core/app-context.ts';
import { activeEvent, activeSolves } from '../core/root-selectors.ts';
import { MoreMenu } from './more-menu.tsx';

export const moreMenuItems = late(async () => (await import('./menu-handlers.ts')).timerMenuItems);

export function TimerMenu() {
  const services = useApp();
  const copy = useCopy();
  const busy = useRoot((state) => state.mutationBusy);
  // Either a running timer or a change under way disables the menu. If it was open, `MoreMenu`
  // then asks to close, and `setOpen` writes that to the store.
  const running = useTimerPhase() === 'running';
  const open = useRoot((state) => state.moreMenuOpen);
  // The hooks inside this literal run unconditionally and in a fixed order, as React demands; none
  // may move behind a condition.
  const context = {
    compactViewport: useMedia('(max-width: 480px)'),
    drillActive: useRoot((state) => state.drillSelection !== undefined),
    event: useRoot(activeEvent),
    fullscreen: useRoot((state) => state.fullscreen),
    // Only the open menu tells of the count; the closed one is not drawn again for every solve.
    solveCount: useRoot((state) => (state.moreMenuOpen ? activeSolves(state).length : 0)),
  };
  const setOpen = (moreMenuOpen: boolean) => services.root.setState({ moreMenuOpen });
  const itemsOf = useLatePopup(moreMenuItems, open, () => setOpen(false));
  return (
    <MoreMenu
      className="timer-toolbar-icon"
      label={copy.more}
      items={itemsOf?.(services, context) ?? []}
      disabled={running || busy}
      open={open}
      onOpenChange={setOpen}
      viewportBottomInset={useRoot((state) => state.bottomInset)}
    />
  );
}
