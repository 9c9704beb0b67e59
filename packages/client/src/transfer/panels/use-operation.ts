import { useEffect, useRef, useState } from 'react';
import type { LocalizedText } from '../../base/localized-text.ts';
import type { IsCurrent } from '../../store/timer-storage.ts';

/** Answers with what is to be said of it. It is wanted as long as its panel is shown. */
export type Operation = (isWanted: IsCurrent) => Promise<LocalizedText | undefined>;

/** Runs a panel's operations one at a time, and keeps the line that tells how the last one went. */
export function useOperation(disabled: boolean, failureText: LocalizedText) {
  const [busy, setBusy] = useState(false);
  const [status, setStatus] = useState<LocalizedText>();
  const now = useRef({ isShown: false, isBusy: false }).current;
  useEffect(() => {
    now.isShown = true;
    return () => {
      now.isShown = false;
    };
  }, [now]);

  async function run(operation: Operation): Promise<void> {
    if (disabled || now.isBusy) return;
    now.isBusy = true;
    setBusy(true);
    setStatus(undefined);
    try {
      setStatus(await operation(() => now.isShown));
    } catch (error) {
      console.warn('[transfer] operation failed:', error);
      setStatus(failureText);
    } finally {
      now.isBusy = false;
      setBusy(false);
    }
  }

  return { run, busy, status, resting: busy || disabled };
}
