/*
 * Shows the round and the room code and offers the actions on the room: copying the invite,
 * opening a layer for the QR code, standings or settings, and leaving. Which layer is open is
 * decided outside and passed in. The bar's own state is just the passing sign that the invite was
 * copied.
 */
import { Check, Copy, ListOrdered, LogOut, QrCode, Settings } from 'lucide-react';
import type { Language } from '../../../base/localized-text.ts';
import { IconButton } from '../../../ui/controls/buttons.tsx';
import { screenCopy } from '../../../ui/screen-words.ts';
import { battleWords } from '../../local/screen/battle-words.ts';
import type { OnlineBattle, RoomLayer } from '../online-battle.ts';
import type { Seat } from '../seat.ts';
import { roomWords as words } from './room-words.ts';
import { usePassing } from './use-passing.ts';

export interface RoomToolbarProps {
  battle: OnlineBattle;
  seat: Seat;
  layer: RoomLayer | undefined;
  language: Language;
  disabled: boolean;
  copyInvite: () => Promise<unknown>;
}

export function RoomToolbar({ battle, seat, layer, language, disabled, copyInvite }: RoomToolbarProps) {
  const { code, round, syncStart } = seat.room;
  // Drives both the check mark and the hidden status text, so that a screen reader hears of the
  // copy too. Both go back after 1.5 seconds.
  const [copied, setCopied] = usePassing<true>(1500);
  const copyLabel = screenCopy[language].battleCopyInvite;
  const Mark = copied ? Check : Copy;
  // The name is a key of the words as well as the id of the layer, so the two have to stay the
  // same. The QR button is built without this and reports no expanded state.
  const opening = (name: 'standings' | 'admin') => ({
    label: words[name][language],
    'aria-expanded': layer === name,
    disabled,
    onClick: () => battle.openLayer(name),
  });
  // The disabled flag reaches standings, settings and leave, while the code and the QR button stay
  // usable. A failed copy goes to battle.fail, which is passed unbound, and leaves the copied sign
  // unset.
  return (
    <div className="room-toolbar surface-chrome" data-no-timer="">
      <p className="room-round">
        <b>{`${battleWords.round[language]} ${round}`}</b>
        {syncStart && <small>{words.sync[language]}</small>}
      </p>
      <button
        type="button"
        className="room-code"
        title={copyLabel}
        aria-label={`${copyLabel}, ${words.room[language]}: ${code}`}
        onClick={() => copyInvite().then(() => setCopied(true), battle.fail)}
      >
        <span>
          {words.room[language]}: <b>{code}</b>
        </span>
        <Mark className="icon" aria-hidden="true" />
      </button>
      <span className="visually-hidden" role="status">
        {copied && words.copied[language]}
      </span>
      <IconButton label={words.qr[language]} icon={QrCode} onClick={() => battle.openLayer('qr')} />
      <IconButton {...opening('standings')} icon={ListOrdered} />
      {seat.isHost && <IconButton {...opening('admin')} icon={Settings} />}
      <IconButton label={words.leave[language]} icon={LogOut} disabled={disabled} onClick={() => battle.leave()} />
    </div>
  );
}
