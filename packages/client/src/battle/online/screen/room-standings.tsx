/*
 * Draws a table of each player's figures in the room and, below it, the history of its rounds with
 * scrambles and results. It keeps no state: the figures, rounds and winners are derived from the
 * room on each render. A round is split by event, as players of one room may solve different ones.
 * Each part ranks its own players, while the winners are those of the whole round.
 */
import type { Language } from '../../../base/localized-text.ts';
import { ScramblePreview } from '../../../pictures/scramble-preview.tsx';
import { formatScrambleForEvent } from '../../../puzzles/others/square1-state.ts';
import { formatSolveTime, type TimePrecision } from '../../../records/results/solve-results.ts';
import { battleWords } from '../../local/screen/battle-words.ts';
import {
  effectiveRoomTime,
  playerRoomStats,
  playerRoundResults,
  type RoomRoundView,
  roomPlayerEvent,
  roomRoundHistory,
  sortedRoomPlayers,
} from '../room/room-rules.ts';
import { type BattleRoomState, isRoomEvent } from '../room/room-state.ts';
import { PlayerName } from './room-identity.tsx';
import { winnerMark } from './room-players.tsx';
import { roomResultText, roomWords as words } from './room-words.ts';

/**
 * Each name is column head, cell key and the field read from the stats at once, so an entry here
 * has to be a field that playerRoomStats returns.
 */
const averages = ['ao5', 'ao12', 'ao50', 'ao100'] as const;

export interface RoomStandingsProps {
  room: BattleRoomState;
  currentPlayerId: string;
  language: Language;
  precision: TimePrecision;
}

export function RoomStandings(props: RoomStandingsProps) {
  const { room, currentPlayerId, language, precision } = props;
  // Only undefined gives the dash; a figure of 0 would still be formatted as a time.
  const figure = (ms: number | undefined) => (ms === undefined ? '—' : formatSolveTime(ms, precision));
  // The heads and the cells of a row are written separately and must keep the same order: player,
  // wins, best, the averages, mean. The texts also serve as React keys, so no two may be equal
  // within a language.
  const heads = [words.player, battleWords.wins, battleWords.best].map((head) => head[language]);
  return (
    <>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keys scroll it, and the dialog. */}
      <div className="room-standings" tabIndex={0}>
        <table>
          <thead>
            <tr>
              {[...heads, ...averages, words.mean[language]].map((head) => (
                <th key={head}>{head}</th>
              ))}
            </tr>
          </thead>
          <tbody>
            {sortedRoomPlayers(room.players).map((player) => {
              // The count printed beside the mean comes from the same stats: a count of 7 reads
              // "mo7".
              const stats = playerRoomStats(playerRoundResults(room, player.id));
              return (
                <tr key={player.id} data-me={player.id === currentPlayerId || undefined}>
                  <th scope="row">
                    <PlayerName player={player} language={language} /> <small>{roomPlayerEvent(room, player.id)}</small>
                  </th>
                  <td>{room.scores[player.id] ?? 0}</td>
                  <td>{figure(stats.single)}</td>
                  {averages.map((name) => (
                    <td key={name}>{figure(stats[name])}</td>
                  ))}
                  <td>
                    {figure(stats.mean)} <small>mo{stats.count}</small>
                  </td>
                </tr>
              );
            })}
          </tbody>
        </table>
      </div>
      <h3>{words.history[language]}</h3>
      <ol className="room-rounds">
        {roomRoundHistory(room).map((view) => (
          <li key={view.round}>
            <h4>
              {battleWords.round[language]} {view.round} {view.live && <small>{words.live[language]}</small>}
            </h4>
            {[...new Set([...Object.keys(view.scrambles), ...Object.values(view.playerEvents)])].map((event) => (
              <RoundOfEvent key={event} {...props} view={view} event={event} />
            ))}
          </li>
        ))}
      </ol>
    </>
  );
}

/**
 * The caller merges the events that have a scramble with those the players had, each once. So
 * there may be a scramble without players, or players without a scramble, and both have to render.
 */
function RoundOfEvent(props: RoomStandingsProps & { view: RoomRoundView; event: string }) {
  const { room, language, precision, view, event } = props;
  const { results, playerEvents, winners } = view;
  // Without a scramble a text stands in its place and the preview is left out. The preview also
  // needs isRoomEvent, because the key of a round is a plain string.
  const scramble = view.scrambles[event];
  // A missing result counts as Infinity and so ranks last.
  const timeOf = (id: string) => (results[id] ? effectiveRoomTime(results[id]) : Infinity);
  // Times of 9000, none and 8000 come out as 8000, 9000, none. Two players without a result give
  // Infinity - Infinity, which is NaN; `|| 0` makes that a tie, and the stable sort keeps their
  // order.
  const ranked = Object.keys(playerEvents)
    .filter((id) => playerEvents[id] === event)
    .sort((a, b) => timeOf(a) - timeOf(b) || 0);
  // Someone who has left can still be in a round's results but no longer in room.players, so a
  // general label takes the place of the name.
  return (
    <section>
      <div className="room-round-scramble">
        {scramble && isRoomEvent(event) && (
          <ScramblePreview
            event={event}
            scramble={scramble}
            visualization="2D"
            height={64}
            ariaLabel={battleWords.scramblePreview[language]}
          />
        )}
        <p>
          <b>{event}</b> {scramble ? formatScrambleForEvent(event, scramble) : words.noScramble[language]}
        </p>
      </div>
      <ul>
        {ranked.map((id) => (
          <li key={id}>
            <span className="room-name">
              {room.players[id] ? <PlayerName player={room.players[id]} language={language} /> : words.former[language]}
            </span>
            {winners.includes(id) && winnerMark}
            {roomResultText(results[id], precision)}
          </li>
        ))}
      </ul>
    </section>
  );
}
