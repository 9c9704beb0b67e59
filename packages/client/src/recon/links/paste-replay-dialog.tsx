/*
 * Shows a form for a replay's link or token, has the caller's `load` fetch the solve, and passes
 * it to `onOpen` before closing. `state` drives what is shown, while the `request` ref holds the
 * running load's controller and keeps a second one from starting. Closing or unmounting aborts
 * that controller, and an answer that comes afterwards is ignored. A failure leaves the text in
 * place, so it can be corrected and sent again.
 */
import { type FormEvent, useEffect, useId, useRef, useState } from 'react';
import { type Language, localizer } from '../../base/localized-text.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { ClearButton } from '../../ui/controls/clear-button.tsx';
import { TimerRoomDialog } from '../../ui/dialogs/timer-room-dialog.tsx';
import '../../ui/controls/field.css';
import './paste-replay-dialog.css';

const words = {
  title: { en: 'Paste replay', zh: '粘贴回放' },
  field: { en: 'Replay URL or token', zh: '回放链接或 token' },
  clear: { en: 'Clear', zh: '清除' },
  open: { en: 'Open', zh: '打开' },
  loading: { en: 'Loading…', zh: '加载中…' },
  unreadable: {
    en: 'Unable to read this replay. Check the link or token and try again.',
    zh: '无法读取回放，请检查链接或 token 后重试。',
  },
};

export interface PasteReplayDialogProps {
  language: Language;
  load: (text: string, signal: AbortSignal) => Promise<SolveRecord | undefined>;
  onOpen: (solve: SolveRecord) => void;
  onClose: () => void;
}

/** Takes a replay's link or token, and hands on the solve behind it. */
export function PasteReplayDialog({ language, load, onOpen, onClose }: PasteReplayDialogProps) {
  const localize = localizer(language);
  const [text, setText] = useState('');
  const [state, setState] = useState<'idle' | 'loading' | 'failed'>('idle');
  const isLoading = state === 'loading';
  // Set only from a submit until its answer. A ref changes at once, whereas `state` would still
  // read as idle until the next render.
  const request = useRef<AbortController>(undefined);
  const input = useRef<HTMLInputElement>(null);
  const inputId = useId();
  // Covers a parent that removes the dialog without going through `close`.
  useEffect(() => () => request.current?.abort(), []);
  // A disabled field loses the focus; after a failure it is wanted again.
  useEffect(() => {
    // Also runs on mount, which puts the cursor in the field when the dialog opens.
    if (!isLoading) input.current?.focus();
  }, [isLoading]);

  // Any change takes back the failure message. It cannot overwrite `loading`, since the field is
  // disabled and the clear button hidden during a load.
  function edit(next: string): void {
    setText(next);
    setState('idle');
  }

  function close(): void {
    request.current?.abort();
    onClose();
  }

  async function submit(event: FormEvent): Promise<void> {
    event.preventDefault();
    // After a close the aborted controller stays here, so a late submit starts nothing either.
    if (request.current) return;
    request.current = new AbortController();
    const { signal } = request.current;
    setState('loading');
    const solve = await load(text, signal).catch(() => undefined); // told like any other unreadable replay
    // `load` may answer in spite of the abort; without this check a closed dialog would still open
    // the solve.
    if (signal.aborted) return;
    // Must be emptied before another try, or the check at the top would refuse every later submit.
    request.current = undefined;
    // A rejected load and one that finds no solve both arrive as undefined and show the same
    // message.
    setState(solve ? 'idle' : 'failed');
    if (!solve) return;
    onOpen(solve);
    // Calls the prop and not `close`, as there is no load left to abort.
    onClose();
  }

  return (
    <TimerRoomDialog title={localize(words.title)} language={language} onClose={close}>
      <form className="paste-replay" onSubmit={submit}>
        <label htmlFor={inputId}>{localize(words.field)}</label>
        <div className="field">
          <input
            id={inputId}
            ref={input}
            inputMode="url"
            autoCapitalize="off"
            autoComplete="off"
            spellCheck={false}
            value={text}
            disabled={isLoading}
            aria-invalid={state === 'failed'}
            onChange={({ target }) => edit(target.value)}
          />
          {text && !isLoading && (
            <ClearButton preserveFocus ariaLabel={localize(words.clear)} onClick={() => edit('')} />
          )}
        </div>
        {state === 'failed' && <p role="alert">{localize(words.unreadable)}</p>}
        <Button type="submit" tone="primary" aria-busy={isLoading} disabled={isLoading || !text.trim()}>
          {localize(isLoading ? words.loading : words.open)}
        </Button>
      </form>
    </TimerRoomDialog>
  );
}
