import { type ComponentProps, type RefObject, useEffectEvent, useLayoutEffect, useState } from 'react';
import { inPageLayer } from '../dialogs/page-layer.ts';
import { giveFocusBack } from '../dialogs/use-focus-trap.ts';
import type { PopupPlacement } from './popup-placement.ts';

export interface PopupPanelProps extends ComponentProps<'div'> {
  /** What opened the popup; a popup of a dialog is drawn inside that dialog. */
  anchor: RefObject<HTMLElement | null>;
  panel: RefObject<HTMLDivElement | null>;
  place: (panel: HTMLElement) => PopupPlacement;
  /** What takes the focus once the popup stands; the anchor gets it back when the popup goes with it. */
  firstFocus?: ((panel: HTMLElement) => HTMLElement | undefined) | undefined;
}

const dialogAround = (element: HTMLElement | null): Element | null | undefined =>
  element?.closest('dialog, [role="dialog"]');

/**
 * A popup above the page, shown once it has a place and placed anew whenever anything around it moves.
 *
 * Inside a dialog it must be part of that dialog, or the dialog would take its focus away, and would clip it: so there
 * it joins the browser's top layer.
 */
export function PopupPanel(props: PopupPanelProps) {
  const { anchor } = props;
  const [host, setHost] = useState<Element>();
  useLayoutEffect(() => setHost(dialogAround(anchor.current) ?? document.body), [anchor]);
  return host && inPageLayer(<PlacedPanel isInDialog={host !== document.body} {...props} />, host);
}

function PlacedPanel(props: PopupPanelProps & { isInDialog: boolean }) {
  const { anchor, panel, place, firstFocus, isInDialog, ...attributes } = props;
  const update = useEffectEvent(() => {
    const element = panel.current;
    if (!element) return;
    // Older web views know no popovers; there the popup is simply a part of the dialog.
    if (isInDialog && 'showPopover' in element && !element.matches(':popover-open')) element.showPopover();
    const { left, top, maxWidth, maxHeight } = place(element);
    Object.assign(element.style, {
      left: `${left}px`,
      top: `${top}px`,
      maxWidth: `${maxWidth}px`,
      maxHeight: `${maxHeight}px`,
      visibility: 'visible',
    });
  });

  const takeFocus = useEffectEvent((element: HTMLElement) => firstFocus?.(element)?.focus());

  useLayoutEffect(() => update());
  useLayoutEffect(() => {
    const element = panel.current;
    if (!element) return;
    takeFocus(element);
    return () => {
      if (element.contains(document.activeElement)) giveFocusBack(anchor.current);
    };
  }, [panel, anchor]);
  useLayoutEffect(() => {
    const element = panel.current;
    const view = window.visualViewport;
    const moved = () => update();
    const scrolled = (event: Event) => {
      if (!element?.contains(event.target as Node)) update();
    };
    const frame = requestAnimationFrame(moved);
    const content = new MutationObserver(moved);
    if (element) content.observe(element, { childList: true, characterData: true, subtree: true });
    window.addEventListener('resize', moved);
    window.addEventListener('scroll', scrolled, true);
    view?.addEventListener('resize', moved);
    view?.addEventListener('scroll', moved);
    return () => {
      cancelAnimationFrame(frame);
      content.disconnect();
      window.removeEventListener('resize', moved);
      window.removeEventListener('scroll', scrolled, true);
      view?.removeEventListener('resize', moved);
      view?.removeEventListener('scroll', moved);
    };
  }, [panel]);

  return (
    <div
      ref={panel}
      popover={isInDialog ? 'manual' : undefined}
      data-site-surface="popover"
      style={{ visibility: 'hidden' }}
      {...attributes}
    />
  );
}
