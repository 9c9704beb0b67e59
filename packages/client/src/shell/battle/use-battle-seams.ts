import { useMemo } from 'react';
import { useApp } from '../core/app-context.ts';

/** What every battle screen tells the root: that an attempt is under way, and what Back would close. */
export function useBattleSeams() {
  const { root, handles } = useApp();
  return useMemo(
    () => ({
      onActivityChange: (battleActive: boolean) => root.setState({ battleActive }),
      onOverlayCloseChange(close: (() => void) | undefined) {
        handles.dismissals.battle = () => {
          close?.();
          return close !== undefined;
        };
      },
    }),
    [root, handles],
  );
}
