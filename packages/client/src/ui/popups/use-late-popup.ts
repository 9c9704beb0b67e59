import { type ComponentType, useEffect, useEffectEvent, useState } from 'react';
import type { Late } from '../../base/late.ts';

/**
 * A popup whose code is no part of the first load, while it is open. The root screen fetches it before a hand gets
 * there; a press that is quicker opens it as it arrives. One that does not arrive closes, and the next press tries again.
 */
export function useLatePopup<Props>(
  popup: Late<ComponentType<Props>>,
  isOpen: boolean,
  close: () => void,
): ComponentType<Props> | undefined {
  const [, setArrived] = useState(false);
  const giveUp = useEffectEvent((error: unknown) => {
    console.warn('[popup] not loaded:', error);
    close();
  });
  useEffect(() => {
    if (isOpen && !popup.loaded) popup().then(() => setArrived(true), giveUp);
  }, [popup, isOpen]);
  return isOpen ? popup.loaded : undefined;
}
