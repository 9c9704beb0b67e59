import { createContext, useContext, useEffect, useEffectEvent, useState } from 'react';
import type { Late } from '../../base/late.ts';

/** Says that a popup did not arrive. */
export const LatePopupFailed = createContext((error: unknown): void => console.warn('[popup] not loaded:', error));

/**
 * A popup whose code is no part of the first load, while it is open. The root screen fetches it before a hand gets
 * there; a press that is quicker opens it as it arrives. One that does not arrive closes, and the next press tries again.
 */
export function useLatePopup<Popup>(popup: Late<Popup>, isOpen: boolean, close: () => void): Popup | undefined {
  const [, setArrived] = useState(false);
  const tellFailure = useContext(LatePopupFailed);
  const giveUp = useEffectEvent((error: unknown) => {
    tellFailure(error);
    close();
  });
  useEffect(() => {
    if (!isOpen || popup.loaded) return;
    let isAwaited = true;
    popup().then(
      () => setArrived(true),
      (error) => isAwaited && giveUp(error),
    );
    return () => {
      isAwaited = false;
    };
  }, [popup, isOpen]);
  return isOpen ? popup.loaded : undefined;
}
