/** Against a fake of the video library's connection and tracks. */
import { ConnectionError, DisconnectReason, RoomEvent } from 'livekit-client';
import { beforeEach, expect, test, vi } from 'vitest';
import { RoomVideo } from './room-video.ts';
import { createRoomVideoClient } from './video-client.ts';

/**
 * Runs the real RoomVideo, client, call and toggler against a fake connection and fake tracks. The
 * fake records the rooms that tried to connect, the tracks still running and those published in
 * each room, so the tests can count what is left over. Server answers are queued and taken in
 * order, one for each token request. It is hoisted because the module mock, which vitest moves
 * above the imports, needs it.
 */
const fake = await vi.hoisted(async () => {
  const { EventEmitter } = await import('node:events');
  const running = new Set<object>();
  const rooms: Room[] = [];
  class Room extends EventEmitter {
    token: string | undefined;
    readonly published = new Set<object>();
    readonly remoteParticipants = new Map();
    readonly localParticipant = {
      identity: 'me',
      getTrackPublication: () => undefined,
      publishTrack: async (track: object) => this.published.add(track),
      unpublishTrack: async (track: object) => this.published.delete(track),
    };
    async connect(_url: string, token: string) {
      rooms.push(this);
      // This token plays a failed join: the room reports its end first and then throws. The call
      // must ignore the report, or the text would be that of a refused join.
      if (token === 'unreachable') {
        this.emit(RoomEvent.Disconnected, DisconnectReason.JOIN_FAILURE);
        throw ConnectionError.serverUnreachable('no signal');
      }
      this.token = token;
    }
    async disconnect() {
      this.token = undefined;
    }
  }
  async function createTrack() {
    // A track leaves the running set only through stop, so the set's size is the number of devices
    // still held.
    const track = { stop: () => running.delete(track) };
    running.add(track);
    return track;
  }
  return { Room, rooms, running, createTrack };
});

// The real module is spread first, so enums and error classes stay genuine and instanceof checks
// hold.
vi.mock('livekit-client', async (real) => ({
  ...(await real<object>()),
  Room: fake.Room,
  createLocalVideoTrack: fake.createTrack,
  createLocalAudioTrack: fake.createTrack,
}));

beforeEach(() => {
  fake.rooms.length = 0;
  fake.running.clear();
});

const place = { code: '1234', playerId: 'aaaaaa', playerToken: 'secret', videoGeneration: 'first' };
const grant = (token: string, url = 'wss://video.invalid') => Response.json({ url, token, room: 'r', identity: 'me' });
const refusal = (status: number, error: string) => Response.json({ error }, { status });
const until = (holds: () => unknown) => expect.poll(holds, { interval: 5 }).toBeTruthy();

/**
 * The returned video is already fetching its grant; the tests wait for the outcome by polling.
 */
function switchedOn(answers: Response[]): RoomVideo {
  const fetcher = async (path: string) =>
    path.endsWith('config') ? Response.json({ enabled: true, maxParticipants: 4 }) : answers.shift()!;
  const video = new RoomVideo(createRoomVideoClient({ apiUrl: (path) => path, fetcher }, 'https:'));
  video.open();
  video.follow(place);
  video.toggle();
  return video;
}

// The first case shows that status 401 decides before the body's "full" is read. Three "changed"
// answers use up all three tries. The ws address is turned down by the client because the page
// counts as https.
test.each([
  [[refusal(401, 'full')], 'Meetings require you to be signed in'],
  [[refusal(403, 'invalid player capability')], 'Bad meeting code — check and try again'],
  [[refusal(409, 'full')], 'Video is full (4 max) — someone needs to leave first'],
  [[1, 2, 3].map(() => refusal(409, 'changed')), 'Room membership just changed — try once more'],
  [[grant('token', 'ws://video.invalid')], 'Video service is unreachable'],
  [[grant('unreachable')], 'Video service is unreachable'],
])('failure %# is told, and nothing is recorded', async (answers, text) => {
  const video = switchedOn(answers);
  await until(() => video.view.getState().error);
  expect(video.view.getState()).toMatchObject({ error: { en: text }, call: undefined, busy: false });
  expect(fake.running.size).toBe(0);
});

// Two "changed" refusals come before the first grant, so the third and last try succeeds.
test('a new generation connects anew, the old connection is not heard, and no track outlives its call', async () => {
  const video = switchedOn([
    refusal(409, 'changed'),
    refusal(409, 'changed'),
    grant('one'),
    grant('two'),
    refusal(409, 'full'),
    grant('last'),
  ]);
  await until(() => fake.rooms[0]?.published.size === 2);
  video.follow({ ...place, videoGeneration: 'second' });
  await until(() => fake.rooms[1]?.published.size === 2);
  // The first room's attempt was aborted by the new generation, so its late report must not end
  // the second call.
  fake.rooms[0]!.emit(RoomEvent.Disconnected, DisconnectReason.ROOM_DELETED);
  expect(fake.rooms.map(({ token }) => token)).toEqual([undefined, 'two']);

  const call = video.view.getState().call!;
  // Three wishes at once: both cameras acquired for the first two are stopped on arrival, and only
  // the microphone remains, hence 1 running and 1 published.
  await Promise.all([true, true, false].map((isOn) => call.enable('camera', isOn)));
  expect([fake.running.size, fake.rooms[1]!.published.size]).toEqual([1, 1]);

  fake.rooms[1]!.emit(RoomEvent.Disconnected, DisconnectReason.PARTICIPANT_REMOVED);
  expect(video.view.getState()).toMatchObject({ call: undefined, error: { en: 'You were removed from this room' } });
  expect(fake.running.size).toBe(0);

  // What was cut off, or refused, is tried again with the room's next generation.
  video.follow({ ...place, videoGeneration: 'third' });
  await until(() => video.view.getState().error?.en.includes('full'));
  video.follow({ ...place, videoGeneration: 'fourth' });
  await until(() => fake.rooms[2]?.published.size === 2);
});
