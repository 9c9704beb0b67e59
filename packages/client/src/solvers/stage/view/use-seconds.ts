/*
 * Counts with a one-second interval, set on mounting and cleared on unmounting, using an updater
 * to avoid stale values.
 */
import { useEffect, useState } from 'react';

/** Whole seconds since the caller appeared. */
export function useSeconds(): number {
  const [seconds, setSeconds] = useState(0);
  useEffect(() => {
    const ticker = setInterval(() => setSeconds((before) => before + 1), 1000);
    return () => clearInterval(ticker);
  }, []);
  return seconds;
}
