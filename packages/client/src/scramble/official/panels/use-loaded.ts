import { useEffect, useState } from 'react';

type Load<Value> = (signal: AbortSignal) => Promise<Value | undefined>;

/** What a load gives; failing and giving nothing are the same. The answer of an earlier load is never shown. */
export function useLoaded<Value>(load: Load<Value> | undefined) {
  const [answer, setAnswer] = useState<{ load: Load<Value>; value: Value | undefined }>();
  const current = answer?.load === load ? answer : undefined;
  const isLoading = load !== undefined && !current;
  useEffect(() => {
    if (!isLoading) return;
    const request = new AbortController();
    const settle = (value?: Value) => request.signal.aborted || setAnswer({ load, value });
    load(request.signal).then(settle, () => settle());
    return () => request.abort();
  }, [load, isLoading]);
  const hasFailed = current !== undefined && current.value === undefined;
  return { value: current?.value, isLoading, hasFailed, retry: () => setAnswer(undefined) };
}
