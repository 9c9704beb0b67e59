import { useEffect, useRef, useState } from 'react';

const COPIED_SHOWN_MS = 1500;

/** Whether a copy has just succeeded, the way to attempt one, and whether the last failed (logged after `warning`). */
export function useCopied(warning: string) {
  const [isCopied, setCopied] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  const isCopying = useRef(false);
  useEffect(() => {
    if (!isCopied) return;
    const timer = setTimeout(() => setCopied(false), COPIED_SHOWN_MS);
    return () => clearTimeout(timer);
  }, [isCopied]);

  async function attempt(copy: () => Promise<unknown>): Promise<void> {
    if (isCopying.current) return; // a double tap would store a share twice
    isCopying.current = true;
    setFailed(false);
    try {
      await copy();
      setCopied(true);
    } catch (error) {
      console.warn(warning, error);
      setCopied(false);
      setFailed(true);
    } finally {
      isCopying.current = false;
    }
  }
  return [isCopied, attempt, hasFailed] as const;
}
