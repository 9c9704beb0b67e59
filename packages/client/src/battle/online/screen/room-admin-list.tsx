/*
 * Renders the controls for running a room: a switch for the synchronized start and the list of
 * players, with buttons to hand over the host role or remove someone on the rows of the other
 * players. The room comes in through the seat and changes go out through the battle, so the list
 * itself remembers just which button is armed. One slot holds that for the whole list, so arming a
 * button disarms the one before.
 */
import { useState } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import { BoolToggle } from '../../../ui/controls/bool-toggle.tsx';
import { Button } from '../../../ui/controls/buttons.tsx';
import type { OnlineBattle } from '../online-battle.ts';
import { sortedRoomPlayers } from '../room/room-rules.ts';
import type { Seat } from '../seat.ts';
import { PlayerName } from './room-identity.tsx';
import { roomWords as words } from './room-words.ts';

export interface RoomAdminListProps {
  battle: OnlineBattle;
  seat: Seat;
  language: Language;
  busy: boolean;
}

/** What a host may do to a player takes two taps. */
export function RoomAdminList({ battle, seat, language, busy }: RoomAdminListProps) {
  const { room, credentials } = seat;
  const [armed, setArmed] = useState<string>();

  function twoStep(action: 'transfer' | 'kick', id: string) {
    // Action and player together name one button, so with "kick a" armed, a tap on "transfer a" or
    // "kick b" arms that one instead of acting.
    const key = `${action} ${id}`;
    const isArmed = armed === key;
    // The chosen method is later called without battle as its receiver, so kick and makeHost have
    // to work unbound.
    const [act, confirmation] =
      action === 'kick' ? [battle.kick, words.confirmKick] : [battle.makeHost, words.confirmTransfer];
    return (
      <Button
        tone={isArmed ? 'danger' : 'plain'}
        disabled={busy}
        onBlur={() => isArmed && setArmed(undefined)}
        onClick={({ currentTarget }) => {
          // Not every browser focuses a button that is tapped.
          currentTarget.focus();
          // isArmed is the value of this render, so the next line still sees it after the reset
          // here.
          setArmed(isArmed ? undefined : key);
          if (isArmed) act(id);
        }}
      >
        {(isArmed ? confirmation : words[action])[language]}
      </Button>
    );
  }

  return (
    <>
      <BoolToggle label={words.sync[language]} value={room.syncStart} disabled={busy} onChange={battle.setSyncStart} />
      <ul className="room-admin-list">
        {sortedRoomPlayers(room.players).map((player) => (
          <li key={player.id}>
            <span className="room-name">
              <PlayerName player={player} language={language} />
              {player.id === credentials.playerId && words.me[language]} <small>{player.wcaId}</small>
            </span>
            {player.id === room.admin && <small>{words.host[language]}</small>}
            {player.id !== credentials.playerId && (
              <>
                {twoStep('transfer', player.id)}
                {twoStep('kick', player.id)}
              </>
            )}
          </li>
        ))}
      </ul>
    </>
  );
}
