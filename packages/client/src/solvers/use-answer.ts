import { useEffect, useState } from 'react';

export type Answer<Value> = { status: 'loading' | 'error'; value?: never } | { status: 'ready'; value: Value };

/**
 * What `ask` answers; a new function is a new question. The signal fires when the answer is no longer wanted, and an
 * answer to an earlier question is never shown, not even for one frame.
 */
export function useAnswer<Value>(ask: (signal: AbortSignal) => Promise<Value>): Answer<Value> {
  const [settled, setSettled] = useState<{ ask: typeof ask; answer: Answer<Value> }>();
  useEffect(() => {
    const interest = new AbortController();
    const { signal } = interest;
    ask(signal).then(
      (value) => signal.aborted || setSettled({ ask, answer: { status: 'ready', value } }),
      (error) => {
        if (signal.aborted) return;
        console.warn('[solvers] no answer:', error);
        setSettled({ ask, answer: { status: 'error' } });
      },
    );
    return () => interest.abort();
  }, [ask]);
  return settled?.ask === ask ? settled.answer : { status: 'loading' };
}
