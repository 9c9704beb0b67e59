/*
 * Settles one attempt against the room it was made in. The stored session must belong to that room
 * and player, the room is then read, and the result is posted only if it still fits the round and
 * scramble. A final answer comes back as "uploaded" or "rejected"; "waiting" and a thrown error
 * both leave the journal's entry pending for the next flush.
 */
import type { AttemptRecord } from '../../../recon/recording/attempt-recorder.ts';
import { fatalRoomError, messageOf } from '../room/battle-api.ts';
import { roomPlayerEvent, roomPlayerScramble } from '../room/room-rules.ts';
import type { BattleRoomState } from '../room/room-state.ts';
import type { NetBattle } from '../room/session-store.ts';
import { roomResultOf } from './journal-entry.ts';

/** "waiting": nothing is decided yet. */
export type UploadOutcome = 'uploaded' | 'rejected' | 'waiting';

const DAY_MS = 86_400_000;
const refusals = ['result rejected', 'invalid body', 'wait for next round', 'wait for synchronized start'];

/** Looks before it posts, since an earlier try may have got through unanswered. Fails where the network does. */
export async function uploadBattleResult(
  { context, solve }: AttemptRecord,
  { client, sessions }: NetBattle,
): Promise<UploadOutcome> {
  const { code, playerId, round } = context;
  const session = await sessions.load();
  // A token that was given up never comes back; one that can't be read now may.
  if (!session) return (await sessions.isEmpty()) ? 'rejected' : 'waiting';
  // A session for another room or player can't speak for this attempt, so no request is made.
  if (session.code !== code || session.playerId !== playerId || solve.timeMs >= DAY_MS) return 'rejected';

  const { t, p } = roomResultOf(solve);
  function holdsResult(room: BattleRoomState): boolean {
    const past = room.history.find((record) => record.round === round);
    // A round that is over may be found only in the history. Time and penalty must both match: a
    // held 9500 "ok" does not count for 9500 "+2", so a later penalty is still posted.
    const held = room.results[round]?.[playerId] ?? past?.results[playerId];
    return held?.t === t && held.p === p;
  }

  try {
    const room = await client.getNetRoom(code, session);
    if (!room.players[playerId]) return 'rejected';
    if (holdsResult(room)) return 'uploaded';
    const isSamePuzzle =
      roomPlayerEvent(room, playerId) === context.event && roomPlayerScramble(room, playerId) === context.scramble;
    if (room.round !== round || !isSamePuzzle) return 'rejected';

    // The session may have changed while the room was being fetched. Nothing is posted with the
    // old token then, and the next try starts from the new session.
    const again = await sessions.load();
    if (again?.code !== code || again.playerId !== playerId || again.playerToken !== session.playerToken) {
      return 'waiting';
    }
    return holdsResult(await client.postNetResult(code, session, round, t, p)) ? 'uploaded' : 'rejected';
  } catch (error) {
    // Only these answers are final. A timeout or a server error is thrown on, so that the result
    // is not given up for it.
    if (fatalRoomError(error) || refusals.includes(messageOf(error))) return 'rejected';
    throw error;
  }
}
