import { useEffect, useState } from 'react';

/** A value that is gone again after a while; setting it anew starts the while over. */
export function usePassing<Value>(lastsMs: number): [Value | undefined, (value: Value) => void] {
  const [held, setHeld] = useState<{ value: Value }>();
  useEffect(() => {
    const passing = held && setTimeout(() => setHeld(undefined), lastsMs);
    return () => clearTimeout(passing);
  }, [held, lastsMs]);
  return [held?.value, (value) => setHeld({ value })];
}
