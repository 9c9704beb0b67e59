/*
 * Lays out the screen for getting into a room: the event and identity controls, a button that
 * creates a room and a code field that joins one. The typed code is the only state held here.
 * Creating, joining and reporting errors belong to the parent, whose busy flag locks both ways in
 * and shows the joining message.
 */
import { type ReactNode, useState } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import { appCopy } from '../../../ui/app-words.ts';
import { Button } from '../../../ui/controls/buttons.tsx';
import { isRoomCode, normalizeRoomCode } from '../room/room-state.ts';
import { roomWords as words } from './room-words.ts';
import '../../../ui/controls/field.css';

export interface RoomLobbyProps {
  language: Language;
  /**
   * The three nodes are placed as given. The busy flag below does not reach them, so the caller
   * has to disable them itself.
   */
  event: ReactNode;
  identity: ReactNode;
  error: ReactNode;
  busy: boolean;
  onCreate: () => void;
  onJoin: (code: string) => void;
}

export function RoomLobby({ language, busy, ...props }: RoomLobbyProps) {
  const title = appCopy[language].battleOnlineTitle;
  return (
    <section className="room-lobby" aria-label={title} data-no-timer="">
      <h1>{title}</h1>
      <div className="room-lobby-row">
        {props.event}
        {props.identity}
      </div>
      <div className="room-lobby-row">
        <Button tone="primary" disabled={busy} onClick={props.onCreate}>
          {words.create[language]}
        </Button>
        <span>{words.or[language]}</span>
        <RoomCodeInput label={words.code[language]} disabled={busy} onComplete={props.onJoin} />
      </div>
      {props.error}
      <p role="status">{busy && words.joining[language]}</p>
    </section>
  );
}

/** The fourth digit joins, without a button; to try again, a digit is typed anew. */
function RoomCodeInput(props: { label: string; disabled: boolean; onComplete: (code: string) => void }) {
  const { label, disabled, onComplete } = props;
  const [code, setCode] = useState('');
  function change(text: string): void {
    // The field shows the normalized text, not the raw input, so characters that are dropped never
    // appear in it.
    const typed = normalizeRoomCode(text);
    setCode(typed);
    // Input that normalizes to the code already shown does not join again: with "1234" in the
    // field, a letter typed after it still gives "1234" and calls nothing. The new text is passed
    // on directly, as the state still holds the old one during this call.
    if (typed !== code && isRoomCode(typed)) onComplete(typed);
  }
  // No greatest length: the browser would cut a pasted "12-34" before its digits are picked out.
  return (
    <label className="field room-code-field">
      <input
        value={code}
        inputMode="numeric"
        pattern="[0-9]*"
        autoComplete="off"
        spellCheck={false}
        placeholder={label}
        aria-label={label}
        disabled={disabled}
        onChange={({ target }) => change(target.value)}
      />
    </label>
  );
}
