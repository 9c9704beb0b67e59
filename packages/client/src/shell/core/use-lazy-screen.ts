import { useEffect, useEffectEvent, useState } from 'react';
import { useApp } from './app-context.ts';
import { reportFailedPiece } from './subject-loader.ts';

/**
 * A piece of a screen whose code arrives when it is first drawn. React's own `lazy` would hold it back behind a
 * placeholder and remember a failure for good; here that is a toast, and the next wish tries again.
 */
export function useLazyScreen<Screen>(load: () => Promise<Screen>, giveUp: () => void): Screen | undefined {
  const services = useApp();
  const [screen, setScreen] = useState<Screen>();
  const fail = useEffectEvent((error: unknown) => {
    reportFailedPiece(services, error, undefined);
    giveUp();
  });
  useEffect(() => {
    load().then((loaded) => setScreen(() => loaded), fail);
  }, [load]);
  return screen;
}
