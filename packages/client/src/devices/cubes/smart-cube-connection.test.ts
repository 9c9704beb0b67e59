/*
 * Runs the real `SmartCubeConnection` against simulated cubes and compares the moves and facelets
 * it follows with those of the cube itself. `reach` joins a cube, a radio and a connection, and
 * `connected` also opens the link. Turns made on the cube travel as packets through `radio.air` to
 * the connection, and tests replace `air` to lose, double, delay or spoil them. Time is faked, so
 * waits of seconds pass at once and must be advanced by hand.
 */
import { SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { invertAlgText } from '../../puzzles/notation/invert-alg-text.ts';
import { type DeviceKeys, missingDeviceKeyText } from '../bluetooth/device-keys.ts';
import { madeUpKeys, SIMULATED_BATTERY, SIMULATED_MAC, type SimulatedCube } from './simulators/simulated-cube.ts';
import { SimulatedGanV2Cube, SimulatedGanV3Cube, SimulatedGanV4Cube } from './simulators/simulated-gan-cubes.ts';
import { SimulatedGiikerCube, SimulatedGoCube, SimulatedMoYuCube } from './simulators/simulated-legacy-cubes.ts';
import { SimulatedMoYu32Cube } from './simulators/simulated-moyu32-cube.ts';
import { SimulatedQiYiCube } from './simulators/simulated-qiyi-cube.ts';
import { SimulatedRadio } from './simulators/simulated-radio.ts';
import { SmartCubeConnection } from './smart-cube-connection.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * The order matters, because tests pick kinds by position: the first six count or date their
 * moves, the first seven need a key, and the first eight must recover each move. The word before
 * the space is the model the connection should report.
 */
const cubes = {
  'gan-v2': () => new SimulatedGanV2Cube(),
  'gan-v2 AiCube': () => new SimulatedGanV2Cube('AiCube-1'),
  'gan-v3': () => new SimulatedGanV3Cube(),
  'gan-v4': () => new SimulatedGanV4Cube(),
  moyu32: () => new SimulatedMoYu32Cube(),
  qiyi: () => new SimulatedQiYiCube(),
  'giiker masked': () => new SimulatedGiikerCube('Hi-1', madeUpKeys.giikerMask),
  giiker: () => new SimulatedGiikerCube(),
  gocube: () => new SimulatedGoCube(),
  moyu: () => new SimulatedMoYuCube(),
};
type Kind = keyof typeof cubes;
const kinds = Object.keys(cubes) as Kind[];
/** These count or date their moves. */
const counting = kinds.slice(0, 6);

/**
 * An empty `keys` stands for a build without keys. Without an `id` the radio gives the cube's
 * address, so no prompt is needed.
 */
function reach(cube: SimulatedCube, keys: DeviceKeys = madeUpKeys, id?: string) {
  const radio = new SimulatedRadio(cube, id);
  const [moves, onSolved, onConnectionEvent] = [[] as string[], vi.fn(), vi.fn()];
  const connection = new SmartCubeConnection({
    // The same radio is handed out for each attempt, so a test can connect again or change the
    // radio in between.
    createTransport: async () => radio,
    keys,
    language: () => 'en',
    onMove: (move) => moves.push(move),
    onSolved,
    onConnectionEvent,
  });
  // The 100 ms after each move let timers and promises run before the next one, and set the time
  // between moves.
  const turn = async (text: string) => {
    for (const move of text.split(' ')) {
      cube.turn(move);
      await vi.advanceTimersByTimeAsync(100);
    }
  };
  const tracked = () => connection.live.getState().facelets;
  return { cube, radio, connection, moves, onSolved, onConnectionEvent, turn, tracked };
}

async function connected(kind: Kind) {
  const bench = reach(cubes[kind]());
  await bench.connection.connect();
  await vi.advanceTimersByTimeAsync(100);
  return bench;
}

/**
 * Multiplies and takes the remainder, staying well below 2^53, so the numbers are exact. The seed
 * must not be 0, which would stay 0.
 */
function randomBelow(seed: number) {
  let state = seed;
  return (limit: number) => {
    state = (state * 48_271) % 2_147_483_647;
    return state % limit;
  };
}

/**
 * The generator starts from the same seed on each call, so calling again gives the same turns for
 * the expectation, and a shorter list begins a longer one. The first states are 337897 and
 * 1278240558, which give R and then ', so the first turn is R'.
 */
function randomTurns(length: number): string {
  const below = randomBelow(7);
  return Array.from({ length }, () => 'URFDLB'[below(6)] + ["'", ''][below(2)]!).join(' ');
}

describe.each(kinds)('%s', (kind) => {
  test('is followed past the wrap of its counter, is solved once, and tells of a lost link', async () => {
    const { connection, radio, moves, onSolved, onConnectionEvent, turn, tracked, cube } = await connected(kind);
    // The simulated MoYu cube offers no way to ask for its battery.
    const battery = kind === 'moyu' ? undefined : SIMULATED_BATTERY;
    expect(connection.state.getState()).toMatchObject({ phase: 'connected', model: kind.split(' ')[0], battery });
    // Six rounds of these four moves bring a solved cube back to solved, and not before the 24th
    // move, so one call is expected.
    const sixTimes = Array(6).fill("R U R' U'").join(' ');
    await turn(sixTimes);
    expect(onSolved).toHaveBeenCalledOnce();
    await turn(randomTurns(60));
    expect(moves.join(' ')).toBe(`${sixTimes} ${randomTurns(60)}`);
    expect(tracked()).toBe(cube.facelets);
    radio.loseLink();
    expect(onConnectionEvent.mock.calls).toEqual([[{ kind: 'disconnected', reason: 'gatt-lost' }]]);
    expect([connection.state.getState().phase, tracked()]).toEqual(['idle', '']);
  });

  test('garbage never throws and solves nothing', async () => {
    // Made outside the loop, so the 40 rounds go on through the sequence and do not repeat the
    // same garbage.
    const below = randomBelow(11);
    for (let round = 0; round < 40; round++) {
      const { radio, turn, onSolved, connection } = await connected(kind);
      // About half the packets keep their true length, to get past length checks. The others have
      // 0 to 69 bytes. The swap comes after connecting, so the connection starts from a good
      // state.
      radio.air = ({ length }, deliver) =>
        deliver(Uint8Array.from({ length: below(2) ? length : below(70) }, () => below(256)));
      await turn(randomTurns(12));
      expect(onSolved).not.toHaveBeenCalled();
      await connection.disconnect();
      expect(radio.connected).toBe(false);
    }
  });
});

test.each(kinds.slice(0, 8))('%s loses no move to lost, doubled and late packets', async (kind) => {
  const { radio, turn, moves, tracked, cube, onConnectionEvent } = await connected(kind);
  let sent = 0;
  // Of each seven packets the third is lost and the fifth comes 250 ms late, after later turns
  // have been made. Each fourth is doubled unless one of these applies: packet 4 comes twice, but
  // packet 12 is only late.
  radio.air = (packet, deliver) => {
    sent++;
    if (sent % 7 === 3) return;
    if (sent % 7 === 5) return void setTimeout(() => deliver(packet), 250);
    deliver(packet);
    if (sent % 4 === 0) deliver(packet);
  };
  await turn(randomTurns(600));
  radio.air = (packet, deliver) => deliver(packet);
  // One clean turn at the end reveals losses just before it, and the wait leaves time to ask for
  // missing moves.
  await turn('R');
  await vi.advanceTimersByTimeAsync(4000);
  expect(moves.join(' ')).toBe(`${randomTurns(600)} R`);
  expect(tracked()).toBe(cube.facelets);
  expect(onConnectionEvent).not.toHaveBeenCalled();
});

test.each(['gocube', 'moyu'] as const)(
  '%s, which cannot tell of a bad packet, is not solved too early',
  async (kind) => {
    const solution = "F R U' L D B' R U F' D".split(' ');
    // The packet of each move in turn is dropped (0 copies) or doubled (2 copies), which makes 20
    // runs for the ten moves.
    for (const copies of [0, 2]) {
      for (const spoiled of solution.keys()) {
        const { radio, turn, cube, onSolved } = await connected(kind);
        await turn(invertAlgText(solution.join(' ')));
        const trueCubes: string[] = [];
        // Notes the true cube at the moment a solve is claimed. Missing the solve is allowed here;
        // claiming it early is not.
        onSolved.mockImplementation(() => trueCubes.push(cube.facelets));
        let sent = 0;
        radio.air = (packet, deliver) =>
          Array(sent++ === spoiled ? copies : 1)
            .fill(packet)
            .forEach(deliver);
        await turn(solution.join(' '));
        expect(trueCubes.filter((facelets) => facelets !== SOLVED_FACELETS)).toEqual([]);
      }
    }
  },
);

// The MoYu cube is left out because it reports only turns and ignores commands, so its state
// cannot be fetched.
test.each(kinds.filter((kind) => kind !== 'moyu'))('%s is found again after a long silence', async (kind) => {
  const { radio, turn, tracked, cube } = await connected(kind);
  const { air } = radio;
  radio.air = () => {};
  // Fourteen lost turns are more than any history sent along with a move can cover, as the longest
  // holds twelve moves with the current one. Only the facelets are compared, since the lost moves
  // need not be recovered.
  await turn(randomTurns(14));
  radio.air = air;
  await turn(randomTurns(21));
  await vi.advanceTimersByTimeAsync(4000);
  expect(tracked()).toBe(cube.facelets);
});

test.each(['gan-v3', 'gan-v4'] as const)('%s is asked for a lost last move, at odd and even counters', async (kind) => {
  const { radio, turn, tracked, cube } = await connected(kind);
  const { air } = radio;
  // Each round makes five turns, so the lost one falls on odd and even counters by turns. That
  // matters because history entries come in pairs.
  for (const move of randomTurns(20).split(' ')) {
    await turn("F B'");
    radio.air = () => {};
    await turn(move);
    radio.air = air;
    // No later turn has come yet to reveal the gap, so the connection must find it by itself
    // within this time.
    await vi.advanceTimersByTimeAsync(4000);
    expect(tracked()).toBe(cube.facelets);
    await turn('D D');
  }
});

test.each(counting)('%s is told that it is solved, which ends no solve', async (kind) => {
  const { connection, turn, tracked, cube, onSolved } = await connected(kind);
  await turn('R U');
  await connection.resetDeviceState();
  expect([tracked(), cube.facelets]).toEqual([SOLVED_FACELETS, SOLVED_FACELETS]);
  // A turn after the reset shows that following goes on from the solved state on both sides.
  await turn('F');
  expect(tracked()).toBe(cube.facelets);
  expect(onSolved).not.toHaveBeenCalled();
});

test.each(kinds.slice(0, 7))('%s is named at once by a build that has no key for it', async (kind) => {
  const { connection, cube, radio } = reach(cubes[kind](), {});
  await expect(connection.connect()).rejects.toThrow('no key');
  expect(connection.state.getState().error).toEqual({
    en: `${cube.name}: ${missingDeviceKeyText.en}`,
    zh: `${cube.name}：${missingDeviceKeyText.zh}`,
  });
  // The failed attempt must not leave the link open.
  expect(radio.connected).toBe(false);
});

test('a slow clock is set right whenever the cube has become solved', async () => {
  const { cube, turn, onSolved } = await connected('gan-v4');
  cube.clockRate = 0.5;
  const delays = new Set<number>();
  onSolved.mockImplementation((solvedAt) => delays.add(performance.now() - solvedAt));
  // At half speed the 100 ms between R and R' count as 50, so each solve is dated 50 ms early. A
  // single value in the set shows that this lag does not add up over the 30 solves.
  await turn(Array(30).fill("R R'").join(' '));
  expect([...delays]).toEqual([50]);
});

test('a MoYu32 cube whose first state is no cube is asked again', async () => {
  const { connection, cube, radio, tracked } = reach(cubes.moyu32());
  // Ten facelets of one colour cannot be a real cube.
  cube.facelets = `R${SOLVED_FACELETS.slice(1)}`;
  let sent = 0;
  radio.air = (packet, deliver) => {
    // The second packet was built before this runs, so only a state sent after it can show the
    // solved cube.
    if (++sent === 2) cube.facelets = SOLVED_FACELETS;
    deliver(packet);
  };
  await connection.connect();
  expect(tracked()).toBe(SOLVED_FACELETS);
});

test('a hidden address is asked for, and remembered only once it has proved right', async () => {
  const { connection } = reach(cubes['gan-v4'](), madeUpKeys, 'opaque');
  const connectWith = async (answer: 'cancel' | string) => {
    // The attempt is left pending until the prompt is answered. Its failure becomes a plain
    // message, so both outcomes can be compared.
    const outcome = connection.connect().catch((error) => error.message);
    // Advancing by zero lets the waiting promises run, so that the prompt is there to read.
    await vi.advanceTimersByTimeAsync(0);
    const prompt = connection.state.getState().macPrompt!;
    if (answer === 'cancel') prompt.onCancel();
    else prompt.onSubmit(answer);
    // Long enough for a wrong address to be given up.
    await vi.advanceTimersByTimeAsync(8000);
    return [await outcome, connection.state.getState().phase];
  };
  expect(await connectWith('cancel')).toEqual(['smart cube connection closed', 'idle']);
  expect(await connectWith('11:22:33:44:55:66')).toEqual([expect.stringContaining('check the MAC'), 'error']);
  // The prompt shows up here again, so the wrong address before it was not kept. The last connect
  // passes with no answer given, so the right one was.
  expect(await connectWith(SIMULATED_MAC)).toEqual(['GAN14 ui', 'connected']);
  expect(await connection.connect()).toBe('GAN14 ui');
});

test('a scan that fails says why, whatever has failed before it', async () => {
  const { connection, radio } = reach(cubes['gan-v4'](), {});
  await expect(connection.connect()).rejects.toThrow('no key');
  // The simulated radio has no scan of its own, so one that fails is added to the instance in use.
  // Its message must replace the error left by the missing key.
  Object.assign(radio, { scanDevices: () => Promise.reject(new Error('Permission denied.')) });
  await expect(connection.scanDevices()).rejects.toThrow('Permission denied.');
  expect(connection.state.getState()).toMatchObject({ phase: 'error', error: { en: 'Permission denied.' } });
});
