import { useEffect, useEffectEvent, useLayoutEffect } from 'react';
import type { Dismiss } from '../../ui/dialogs/tool-modal-host.tsx';

export interface OverlayReports {
  /** Receives what Back asks first. */
  onDismissChange?: ((dismiss: Dismiss | undefined) => void) | undefined;
  /** Told whether something inside is open that takes the keys. */
  onBlockingChange?: ((isBlocking: boolean) => void) | undefined;
}

/** Keeps a host informed for as long as the caller is shown. */
export function useOverlayReports(host: OverlayReports, isBlocking: boolean, dismiss: Dismiss): void {
  const dismissNow = useEffectEvent(dismiss);
  const register = useEffectEvent((handler: Dismiss | undefined) => host.onDismissChange?.(handler));
  const report = useEffectEvent((blocks: boolean) => host.onBlockingChange?.(blocks));
  useEffect(() => {
    register(() => dismissNow());
    return () => register(undefined);
  }, []);
  // It passes through several hosts, and must have reached the last before the next key is pressed.
  useLayoutEffect(() => {
    if (!isBlocking) return;
    report(true);
    return () => report(false);
  }, [isBlocking]);
}
