import { type RefObject, useEffect, useEffectEvent } from 'react';

/** A popup stands this close to its trigger, or the way between them counts as left. */
const widestGap = 7;

/** Whether a point lies in the gap between a trigger and the popup below or above it. */
function isBetween(x: number, y: number, trigger: DOMRect, panel: DOMRect): boolean {
  const [upper, lower] = panel.top >= trigger.bottom ? [trigger.bottom, panel.top] : [panel.bottom, trigger.top];
  const isBeside = x < Math.max(trigger.left, panel.left) || x > Math.min(trigger.right, panel.right);
  return !isBeside && y >= upper && y <= lower && lower - upper <= widestGap;
}

/** Reports when the mouse has left both a trigger and its popup; the short way from one to the other is no leaving. */
export function useMouseLeave(
  active: boolean,
  onLeave: () => void,
  panel: RefObject<HTMLElement | null>,
  trigger: RefObject<HTMLElement | null>,
): void {
  const leave = useEffectEvent(onLeave);
  useEffect(() => {
    if (!active) return;
    const move = (event: PointerEvent) => {
      const parts = [trigger.current, panel.current];
      if (event.pointerType !== 'mouse' || parts.some((part) => part?.contains(event.target as Node))) return;
      const [above, below] = parts.map((part) => part?.getBoundingClientRect());
      if (!above || !below || !isBetween(event.clientX, event.clientY, above, below)) leave();
    };
    const out = (event: PointerEvent) => {
      if (event.pointerType === 'mouse' && !event.relatedTarget) leave();
    };
    const blur = () => leave();
    document.addEventListener('pointermove', move);
    document.addEventListener('pointerout', out);
    window.addEventListener('blur', blur);
    return () => {
      document.removeEventListener('pointermove', move);
      document.removeEventListener('pointerout', out);
      window.removeEventListener('blur', blur);
    };
  }, [active, panel, trigger]);
}
