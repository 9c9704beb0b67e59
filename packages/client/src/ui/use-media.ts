import { useCallback, useSyncExternalStore } from 'react';

/** Whether the page matches a media query, followed live; false where the platform cannot tell. */
export function useMedia(query: string): boolean {
  const subscribe = useCallback(
    (changed: () => void) => {
      const list = window.matchMedia?.(query);
      list?.addEventListener('change', changed);
      return () => list?.removeEventListener('change', changed);
    },
    [query],
  );
  return useSyncExternalStore(subscribe, () => window.matchMedia?.(query).matches ?? false);
}

/** Room enough for results beside the timer. */
export const wideScreenQuery = '(min-width: 1024px)';

export const useIsWideScreen = (): boolean => useMedia(wideScreenQuery);
