/** What a smart cube's packet costs the UI thread: deciphered, decoded, tracked, followed by the live view's moves and recorded. */
import { LiveCubeState } from '@tavrinel/client/devices/cubes/live-cube-state.ts';
import { madeUpKeys, type SimulatedCube } from '@tavrinel/client/devices/cubes/simulators/simulated-cube.ts';
import { SimulatedGanV4Cube } from '@tavrinel/client/devices/cubes/simulators/simulated-gan-cubes.ts';
import { SimulatedGiikerCube } from '@tavrinel/client/devices/cubes/simulators/simulated-legacy-cubes.ts';
import { SimulatedMoYu32Cube } from '@tavrinel/client/devices/cubes/simulators/simulated-moyu32-cube.ts';
import { SimulatedQiYiCube } from '@tavrinel/client/devices/cubes/simulators/simulated-qiyi-cube.ts';
import { SimulatedRadio } from '@tavrinel/client/devices/cubes/simulators/simulated-radio.ts';
import { SmartCubeConnection } from '@tavrinel/client/devices/cubes/smart-cube-connection.ts';
import { invertAlgText } from '@tavrinel/client/puzzles/notation/invert-alg-text.ts';
import { SolveRecorder } from '@tavrinel/client/recon/recording/solve-recorder.ts';
import { type Figure, medianOf, timed } from './bench.ts';

/**
 * Connects a simulated cube to the real connection code and times what happens when its packets
 * arrive. The scramble is first turned with normal delivery; its inverse is then turned while the
 * radio only collects packets. Those are delivered in one go under the clock, so the simulator's
 * own work of making them is not counted. Every move that gets through reaches both the live state
 * and the recorder, as it is wired in `onMove`.
 */
const scramble = "D2 F' U2 L2 B R2 F2 D' L U' B2 R F' D R2 U' L' B D2 F";

async function packetFigure(cube: SimulatedCube): Promise<Figure> {
  const radio = new SimulatedRadio(cube);
  const recorder = new SolveRecorder();
  const live = new LiveCubeState({ solve: async () => '', onChange() {} });
  const connection = new SmartCubeConnection({
    createTransport: async () => radio,
    keys: madeUpKeys,
    language: () => 'en',
    onMove(move, timestamp) {
      live.move(move);
      if (recorder.recordMove(move, timestamp)) recorder.stageEnds({ event: '333', scramble });
    },
    onSolved() {},
  });
  live.setConnection(await connection.connect());
  // Gives the live state the cube's present stickers to start from, before any move arrives.
  live.observeFacelets(cube.facelets);

  // Kept so that normal delivery can be put back after each collecting phase.
  const { air } = radio;
  const measured = await medianOf(41, async () => {
    recorder.reset();
    cube.turn(scramble);
    const packets: (() => void)[] = [];
    // Replaces delivery by a queue: each entry hands over its packet only when called.
    radio.air = (packet, deliver) => packets.push(() => deliver(packet));
    cube.turn(invertAlgText(scramble));
    // Must be restored before the next run, whose scramble has to reach the connection directly.
    radio.air = air;
    recorder.begin(performance.now());
    const ms = await timed(() => {
      for (const arrive of packets) arrive();
    });
    // Scramble and inverse cancel out, so a cube that was followed ends solved. Without this
    // check, dropped or misread packets would pass as a very cheap figure.
    if (!connection.live.getState().solved) throw new Error(`${cube.name} was not followed`);
    // Divided by packets, not moves: 20 packets in 3 ms give 0.15 ms each.
    return ms / packets.length;
  });
  await connection.disconnect();
  return { what: `a move's packet from ${cube.name}`, measured, atMost: 0.2 };
}

export async function smartCubesBench(): Promise<Figure[]> {
  const figures: Figure[] = [];
  for (const Cube of [SimulatedGanV4Cube, SimulatedMoYu32Cube, SimulatedQiYiCube, SimulatedGiikerCube]) {
    figures.push(await packetFigure(new Cube()));
  }
  return figures;
}
