import type { BattleCredentials } from './room/battle-api.ts';
import {
  canStartFreely,
  currentResults,
  isRoomAdmin,
  isRoundParticipant,
  roomPlayerEvent,
  roomPlayerScramble,
  syncStartGate,
} from './room/room-rules.ts';
import type { BattleRoomState, RoomResult } from './room/room-state.ts';

/** The displayed room as it is for the player of this device. `recorded`: their result, which the room may yet lack. */
export function seatOf(
  room: BattleRoomState,
  latest: BattleRoomState,
  credentials: BattleCredentials,
  recorded: RoomResult | undefined,
) {
  const { playerId } = credentials;
  const result = recorded ?? currentResults(room)[playerId];
  const isBehind = latest.round > room.round;
  const gate = syncStartGate(room, playerId);
  return {
    room,
    credentials,
    result,
    /** The room has moved on from the displayed round. */
    isBehind,
    /** Nobody gets ready for a round that is over. */
    gate: { ...gate, gated: gate.gated && !isBehind },
    event: roomPlayerEvent(room, playerId),
    scramble: roomPlayerScramble(room, playerId) ?? '',
    isParticipant: isRoundParticipant(room, playerId),
    isHost: isRoomAdmin(room, playerId),
    startsFreely: !result && canStartFreely(room, playerId),
    videoGeneration: latest.videoGeneration,
  };
}

export type Seat = Readonly<ReturnType<typeof seatOf>>;
