import { useEffect, useEffectEvent, useState } from 'react';
import { useApp } from './app-context.ts';

/**
 * A screen whose code arrives when it is first wanted. React's own `lazy` would hold it back behind a placeholder and
 * take the whole app down when the code can't be had; here that is a toast, and the next wish tries again.
 */
export function useLazyScreen<Screen>(load: () => Promise<Screen>, wanted: boolean, giveUp: () => void) {
  const { changes } = useApp();
  const [screen, setScreen] = useState<Screen>();
  const fail = useEffectEvent((error: unknown) => {
    console.warn('[shell] screen not loaded:', error);
    changes.toast(changes.copy.actionFailed);
    giveUp();
  });
  useEffect(() => {
    if (wanted && !screen) load().then((loaded) => setScreen(() => loaded), fail);
  }, [load, wanted, screen]);
  return screen;
}
