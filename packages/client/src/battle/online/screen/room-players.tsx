/*
 * Lists the players of a room with their score, presence and progress in the current round. The
 * results in the room decide most of what a row shows, and the player's own result fills in until
 * the room has it. For those still solving, one shared frame clock drives the running times. Apart
 * from that clock, the rows are worked out from the props on each render.
 */
import { Crown, Trophy } from 'lucide-react';
import { useEffect, useState } from 'react';
import type { Language } from '../../../base/localized-text.ts';
import { TimerEventIcon } from '../../../catalogue/icons/timer-event-icon.tsx';
import { toWcaStyleEventId } from '../../../catalogue/wca-event-ids.ts';
import { formatSolveTime, type TimePrecision } from '../../../records/results/solve-results.ts';
import { formatRoomPlayerName } from '../../../server/person-names.ts';
import { TimerDigits } from '../../../timer/surface/timer-digits.tsx';
import { screenCopy } from '../../../ui/screen-words.ts';
import { FrameClock } from '../../local/screen/frame-clock.ts';
import {
  currentResults,
  isPlayerPresent,
  type ListedPlayer,
  pendingRoundCount,
  roomPlayerEvent,
  roomRoundWinners,
  sortedRoomPlayers,
} from '../room/room-rules.ts';
import type { BattleRoomState, RoomResult } from '../room/room-state.ts';
import { PlayerName } from './room-identity.tsx';
import { roomResultText, roomWords as words } from './room-words.ts';

export interface RoomPlayersProps {
  room: BattleRoomState;
  currentPlayerId: string;
  language: Language;
  precision: TimePrecision;
  /** Known here before the room has it. */
  ownResult: RoomResult | undefined;
  /** The room has moved on, so nobody is still solving this round. */
  isOver: boolean;
  /** The player does not want to see their own time run. */
  hideOwnTime: boolean;
  /**
   * Has to run on the same clock as a player's `at`, since the difference of the two is the
   * solving time shown.
   */
  serverNowMs: () => number;
  onRename?: ((player: ListedPlayer) => void) | undefined;
}

export const winnerMark = <Trophy className="icon room-winner" aria-hidden="true" />;

export function RoomPlayers({ room, currentPlayerId, language, isOver, onRename, ...props }: RoomPlayersProps) {
  const players = sortedRoomPlayers(room.players);
  const results = currentResults(room);
  // The room's result comes first, so once it arrives it replaces the one known locally.
  const resultOf = (id: string) => results[id] ?? (id === currentPlayerId ? props.ownResult : undefined);
  // Winners are marked once the round is over or nobody is pending. They are taken from the room's
  // results alone, so an own result that has not arrived there does not count yet.
  const winners = isOver || pendingRoundCount(room) === 0 ? roomRoundWinners(results, room.players) : [];
  // The event icon appears on the rows only if the players have at least two different events
  // between them.
  const isMixed = new Set(players.map(({ id }) => roomPlayerEvent(room, id))).size > 1;
  // Presence is part of the test, so a player who drops out in the middle of a solve stops ticking
  // and is shown as offline.
  const isSolving = (player: ListedPlayer) =>
    player.ph === 'solving' && !isOver && !resultOf(player.id) && isPlayerPresent(player, room.now);

  // The initializer function makes a single FrameClock per mounted list; passing `new
  // FrameClock()` directly would build one on each render and throw it away.
  const [clock] = useState(() => new FrameClock());
  const isCounting = players.some(isSolving);
  // Runs the clock only while someone is solving. What run returns serves as the effect's cleanup
  // when that ends or the list unmounts.
  useEffect(() => (isCounting ? clock.run() : undefined), [clock, isCounting]);

  // The order of the checks matters: a result comes before presence, so a player who finished and
  // then left still shows their time rather than offline.
  function statusOf(player: ListedPlayer) {
    const { id, ph, at } = player;
    // Reads the room's results without the local fallback, so a player with none there gets a
    // dash, even the current one.
    if (isOver) return roomResultText(results[id], props.precision);
    if (resultOf(id)) return roomResultText(resultOf(id), props.precision);
    if (!isPlayerPresent(player, room.now)) return screenCopy[language].offline;
    // By now the round is open, no result is in and the player is present, so isSolving can fail
    // only on the phase. Phases other than inspecting and ready read as waiting.
    if (!isSolving(player)) return words[ph === 'inspecting' || ph === 'ready' ? ph : 'waiting'][language];
    if (id === currentPlayerId && props.hideOwnTime) return '…';
    // With `at` 10000 and a server clock of 13450, 3450 ms are formatted. The server time is read
    // inside the callback, so the digits move on without a render of the list.
    return <TimerDigits driver={clock} textAt={() => formatSolveTime(props.serverNowMs() - at, 2)} />;
  }

  return (
    <ul className="room-players" aria-label={words.players[language]} data-no-timer="">
      {players.map((player) => {
        const { id, wcaId } = player;
        const isMe = id === currentPlayerId;
        const name = (
          <>
            <PlayerName player={player} language={language} />
            {isMe && words.me[language]}
          </>
        );
        // `|| undefined` leaves the data attributes out. React would write false as the text
        // "false", and a selector for the bare attribute would still match it.
        return (
          <li key={id} data-me={isMe || undefined} data-offline={!isPlayerPresent(player, room.now) || undefined}>
            {isMixed && <TimerEventIcon event={toWcaStyleEventId(roomPlayerEvent(room, id))} />}
            {id === room.admin && <Crown className="icon" role="img" aria-label={words.host[language]} />}
            {isMe && onRename ? (
              <button
                type="button"
                className="room-name"
                title={words.rename[language]}
                onClick={() => onRename(player)}
              >
                {name}
              </button>
            ) : (
              <span className="room-name" title={wcaId && `${formatRoomPlayerName(player, language)} · ${wcaId}`}>
                {name}
              </span>
            )}
            <span className="room-score" title={words.score[language]}>
              <span className="visually-hidden">{words.score[language]} </span>
              {winners.includes(id) && winnerMark}
              {room.scores[id] ?? 0}
            </span>
            <span className="room-player-status" data-result={resultOf(id)?.p}>
              {statusOf(player)}
            </span>
          </li>
        );
      })}
    </ul>
  );
}
