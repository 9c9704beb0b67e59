/*
 * Runs one bulk generation at a time and keeps its state for the dialog, with an abort controller
 * in a ref to end it.
 */
import { useEffect, useRef, useState } from 'react';
import { createScrambleGenerator } from '../random/scramble-generator.ts';
import type { ScrambleRequest } from '../scramble-providers.ts';
import { generateBulk } from './bulk-scrambles.ts';

export type BulkState =
  | { status: 'idle' | 'failed' }
  | { status: 'generating'; done: number }
  | { status: 'listed'; scrambles: readonly string[] };

/** The list for one request and count; when either changes, the run ends and its list goes. */
export function useBulkRun(request: ScrambleRequest, count: number) {
  const [state, setState] = useState<BulkState>({ status: 'idle' });
  const run = useRef<AbortController>(undefined);
  // Made once, so its identity stays the same and the effect below uses it as cleanup only on
  // unmount or when a listed value changes.
  const [stop] = useState(() => () => {
    run.current?.abort();
    setState({ status: 'idle' });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is their change that ends the run.
  useEffect(() => stop, [stop, count, request.event, request.cnMode, request.scramble222Mode]);

  async function start(): Promise<void> {
    if (state.status === 'generating') return;
    run.current = new AbortController();
    const { signal } = run.current;
    const onProgress = (done: number) => setState({ status: 'generating', done });
    onProgress(0);
    const scrambles = await generateBulk(createScrambleGenerator(), { request, count, signal, onProgress });
    // `stop` has already set the state to idle, and another run may have begun since, so a late
    // result of an aborted run must not overwrite it.
    if (!signal.aborted) setState(scrambles ? { status: 'listed', scrambles } : { status: 'failed' });
  }

  return { state, start, stop };
}
