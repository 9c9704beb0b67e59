import { type RefObject, useLayoutEffect } from 'react';

const edge = 8;

/** Shifts an open panel left while its right end would leave the window, but never past the left edge. */
export function usePopoverClamp(open: boolean, panel: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const element = panel.current;
    if (!open || !element) return;
    const clamp = () => {
      element.style.marginLeft = '';
      const { left, right } = element.getBoundingClientRect();
      const overflow = right - (document.documentElement.clientWidth - edge);
      if (overflow > 0) element.style.marginLeft = `${-Math.max(0, Math.min(overflow, left - edge))}px`;
    };
    clamp();
    const size = new ResizeObserver(clamp);
    size.observe(element);
    window.addEventListener('resize', clamp);
    return () => {
      size.disconnect();
      window.removeEventListener('resize', clamp);
    };
  }, [open, panel]);
}
