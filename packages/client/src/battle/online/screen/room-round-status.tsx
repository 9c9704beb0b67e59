/*
 * Picks the message and buttons that fit the player's place in the round. The checks run in a
 * fixed order: shared countdown, nothing unless idle, result and next round, watching, and last
 * the ready button. The first that fits returns, so each later branch can take the earlier cases
 * as ruled out.
 */
import type { Language } from '../../../base/localized-text.ts';
import { formatRoomPlayerName } from '../../../server/person-names.ts';
import { Button } from '../../../ui/controls/buttons.tsx';
import { PenaltyButtons } from '../../penalty-buttons.tsx';
import type { OnlineBattle } from '../online-battle.ts';
import { currentResults, pendingRoundCount, roomRoundWinners } from '../room/room-rules.ts';
import type { Seat } from '../seat.ts';
import { notYetReady, stillSolving, roomWords as words } from './room-words.ts';

export interface RoomRoundStatusProps {
  battle: OnlineBattle;
  seat: Seat;
  language: Language;
  idle: boolean;
  countdown: boolean;
  cubeAutoReadySuspended: boolean;
}

/** What the player can do now in the round. */
export function RoomRoundStatus({ battle, seat, language, ...props }: RoomRoundStatusProps) {
  const { room, gate, result, isBehind } = seat;
  if (props.countdown) return <p role="status">{words.countdown[language]}</p>;
  if (!props.idle) return null;

  const results = currentResults(room);
  if (isBehind || results[seat.credentials.playerId]) {
    // With 2 pending, the text counts them, the button offers to skip and nextRound gets true.
    // With 0, the winners are named, the button is primary and nextRound gets false. Being behind
    // counts as 0, whatever the room says of its present round.
    const pending = isBehind ? 0 : pendingRoundCount(room);
    // The `!` relies on each winner's id still being a key of room.players.
    const winners = roomRoundWinners(results, room.players).map((id) =>
      formatRoomPlayerName(room.players[id]!, language),
    );
    return (
      <>
        {result && <PenaltyButtons value={result.p} language={language} onChange={battle.setPenalty} />}
        <p role="status">
          {pending > 0 ? stillSolving(pending)[language] : winners.join(' / ') || words.noResult[language]}
        </p>
        <Button tone={pending > 0 ? 'plain' : 'primary'} onClick={() => battle.nextRound(pending > 0)}>
          {words[pending > 0 ? 'skip' : 'next'][language]}
        </Button>
      </>
    );
  }
  if (!seat.isParticipant) return <p role="status">{words.spectator[language]}</p>;
  // The own result may be in the seat before the room has it; the ready button must not come back
  // in that gap.
  if (!gate.gated || result) return null;
  return (
    <>
      <p role="status">{(gate.ready ? notYetReady(gate.waiting) : words.syncHint)[language]}</p>
      <Button tone={gate.ready ? 'plain' : 'primary'} aria-pressed={gate.ready} onClick={battle.toggleReady}>
        {words[gate.ready ? 'cancelReady' : 'getReady'][language]}
      </Button>
      {props.cubeAutoReadySuspended && <p>{words.cubeHint[language]}</p>}
    </>
  );
}
