import { useCallback, useMemo, useSyncExternalStore } from 'react';

/** Whether the page matches a media query, followed live; false where the platform cannot tell. */
export function useMedia(query: string): boolean {
  const list = useMemo(() => window.matchMedia?.(query), [query]);
  const subscribe = useCallback(
    (changed: () => void) => {
      list?.addEventListener('change', changed);
      return () => list?.removeEventListener('change', changed);
    },
    [list],
  );
  return useSyncExternalStore(subscribe, () => list?.matches ?? false);
}

/** Room enough for results beside the timer. */
export const wideScreenQuery = '(min-width: 1024px)';

export const useIsWideScreen = (): boolean => useMedia(wideScreenQuery);
