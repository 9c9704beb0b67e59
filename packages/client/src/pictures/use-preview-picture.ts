/**
 * Pictures are drawn in a worker: cutting a puzzle for the first time takes several frames, and the solver may be
 * pressing the timer just then. Requests go one at a time, so that scrambles flicked past are never drawn.
 */
import { useEffect, useState } from 'react';
import { createRequestLane } from '../base/workers/request-lane.ts';
import { createWorkerRpc } from '../base/workers/worker-rpc.ts';
import type { PreviewFailure, PreviewOutcome, PreviewRequest } from './draw-preview.ts';
import { type PreviewGridEntry, previewGridEntry } from './preview-grid.ts';

const inTurn = createRequestLane();
const painter = createWorkerRpc<PreviewRequest, PreviewOutcome>({
  label: 'preview worker',
  createWorker: () => new Worker(new URL('./preview.worker.ts', import.meta.url), { type: 'module', name: 'preview' }),
  makeRequest: (id, request) => ({ id, ...request }),
});

/** Resolves when the pictures asked for so far are there. */
export const picturesDrawn = (): Promise<void> => inTurn(async () => {});

function warningFor({ inlineSvg, vortalPuzzle }: PreviewGridEntry, step: PreviewFailure['step']): string {
  if (inlineSvg) return `[VortalPreview] ${inlineSvg} render failed`;
  if (step === 'load') return 'vortal/twisty load failed';
  if (step === 'create') return `[VortalPreview] ${vortalPuzzle}`;
  return `[TimerScramblePreview] scramble render failed for ${vortalPuzzle}`;
}

/** Nothing until the first picture has come; after that each stays until the next, so that the place never blinks. */
export function usePreviewPicture(key: string, scramble: string): PreviewOutcome | undefined {
  const [outcome, setOutcome] = useState<PreviewOutcome>();
  useEffect(() => {
    const entry = previewGridEntry(key)!;
    const interest = new AbortController();
    const show = (drawn: PreviewOutcome) => {
      if (interest.signal.aborted) return;
      if (drawn.failure) console.warn(warningFor(entry, drawn.failure.step), drawn.failure.message);
      setOutcome(drawn);
    };
    inTurn(() => painter.request({ entry, scramble }), interest.signal).then(show, (error: Error) =>
      show({ failure: { step: 'load', message: error.message } }),
    );
    return () => interest.abort();
  }, [key, scramble]);
  return outcome;
}
