/** The More menu's solver: a typed scramble, and a solution of it. */
import { useEffect, useId, useRef, useState } from 'react';
import { localizer } from '../../base/localized-text.ts';
import { normalizeScrambleText } from '../../puzzles/notation/scramble-text.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { ClearButton } from '../../ui/controls/clear-button.tsx';
import { TimerRoomDialog } from '../../ui/dialogs/timer-room-dialog.tsx';
import type { ToolProps } from '../../ui/dialogs/tool-modal-host.tsx';
import { createGeneralSolverClient, type GeneralSolution } from './general-solver-client.ts';
import { generalSolverTexts as texts } from './general-solver-texts.ts';
import '../../ui/controls/field.css';
import './general-solver-modal.css';

/**
 * Status and answer share one state value, and every update replaces both. An update without an
 * answer clears the old one, and an update without a status ends "solving" and enables the button
 * again.
 */
interface Progress {
  status?: 'solving' | 'failed' | 'copied' | 'copy-failed';
  answer?: GeneralSolution;
}

export function TimerGeneralSolverModal({ language, onClose, transport }: ToolProps) {
  const localize = localizer(language);
  const field = useId();
  // Handed over uncalled, so that React calls it to set up the state and later renders keep the
  // same client.
  const [client] = useState(createGeneralSolverClient);
  const [text, setText] = useState('');
  const [{ status, answer }, setProgress] = useState<Progress>({});
  /** Fires at the next edit or solve: what was begun before it has nothing more to say. */
  const attempt = useRef<AbortController>(undefined);
  // On unmount the abort comes before the reset, so that a request which the reset may settle
  // finds its signal aborted and sets no state. The ref is read inside the cleanup, which
  // therefore stops the latest attempt and not the one of the first render.
  useEffect(
    () => () => {
      attempt.current?.abort();
      client.reset();
    },
    [client],
  );

  // An answer belongs to the text it was solved from, so any change of the text, clearing
  // included, drops the answer and silences a solve or copy still under way.
  function edit(next: string): void {
    attempt.current?.abort();
    setText(next);
    setProgress({});
  }

  function solve(): void {
    attempt.current?.abort();
    // An aborted signal stays aborted, so each solve needs a controller of its own.
    attempt.current = new AbortController();
    const { signal } = attempt.current;
    setProgress({ status: 'solving' });
    // Both handlers look at the signal of their own attempt: a late result or failure of an older
    // solve cannot overwrite the state of a newer one. The client's solve is async, so moves that
    // it cannot parse also end as "failed".
    client.solve(normalizeScrambleText(text), signal).then(
      (found) => signal.aborted || setProgress({ answer: found }),
      () => signal.aborted || setProgress({ status: 'failed' }),
    );
  }

  // An answer on view came from a solve, so the ref is set by then. Copying borrows that solve's
  // signal: after an edit or a new solve, the outcome of the copy is dropped instead of bringing
  // the old answer back.
  function copy(found: GeneralSolution): void {
    const { signal } = attempt.current!;
    // Takes away the notice of an earlier copy while keeping the answer on view.
    setProgress({ answer: found });
    transport.copy(found.solution).then(
      () => signal.aborted || setProgress({ answer: found, status: 'copied' }),
      () => signal.aborted || setProgress({ answer: found, status: 'copy-failed' }),
    );
  }

  // Moves are counted as words between blanks: "R U R'" counts 3. An empty solution counts 0 and,
  // being falsy, gets no copy button.
  return (
    <TimerRoomDialog title={localize(texts.title)} language={language} onClose={onClose}>
      <div className="general-solver">
        <label htmlFor={field}>{localize(texts.enter)}</label>
        <div className="field">
          <textarea
            id={field}
            rows={3}
            value={text}
            placeholder="R U R' U' F2 L D"
            autoCapitalize="characters"
            autoCorrect="off"
            spellCheck={false}
            onChange={(event) => edit(event.target.value)}
          />
          {text && <ClearButton ariaLabel={localize(texts.clear)} preserveFocus onClick={() => edit('')} />}
        </div>
        {status === 'failed' && <p role="alert">{localize(texts.failed)}</p>}
        {answer && (
          <div role="status">
            <h3>
              {localize(texts.solution)} ({answer.solution.match(/\S+/g)?.length ?? 0} {localize(texts.moves)})
            </h3>
            <code data-solver-solution="">{answer.solution}</code>
            <h3>{localize(texts.inverse)}</h3>
            <code>{answer.inverse}</code>
          </div>
        )}
        {status === 'copy-failed' && <p role="alert">{localize(texts.copyFailed)}</p>}
        <div className="general-solver-actions">
          <Button tone="primary" disabled={status === 'solving' || !text.trim()} onClick={solve}>
            {localize(status === 'solving' ? texts.solving : texts.solve)}
          </Button>
          {answer?.solution && (
            <Button onClick={() => copy(answer)}>{localize(status === 'copied' ? texts.copied : texts.copy)}</Button>
          )}
          <Button onClick={onClose}>{localize(texts.close)}</Button>
        </div>
      </div>
    </TimerRoomDialog>
  );
}
