/** What listening to a real timer costs the thread that draws the running time. */
import { getHeapSpaceStatistics } from 'node:v8';
import { repeated, runningTo, stackmatSound } from '@tavrinel/client/devices/stackmat/simulated-stackmat.ts';
import { createStackmatDecoder, decodeStackmatSamples } from '@tavrinel/client/devices/stackmat/stackmat-decoder.ts';
import {
  createQiYiTimerReassembler,
  decodeQiYiTimerEvent,
  parseQiYiTimerFrame,
} from '@tavrinel/client/devices/timers/qiyi-timer-frames.ts';
import { madeUpSchedule, SimulatedQiYiTimer } from '@tavrinel/client/devices/timers/simulated-timers.ts';
import { type Figure, medianOf, timed } from './bench.ts';

/**
 * Plays simulated timer signals into the decoders and weighs the result per block or per frame.
 * Stackmat sound is cut into blocks beforehand, so a measured run contains decoding alone. The
 * loops repeat 1000 times, which turns a total in ms directly into µs for one: 150 ms for 1000
 * blocks is 150 µs a block.
 */
const BLOCKS = 1000;
/**
 * Bytes in use in V8's young generation, where new small objects normally start out.
 */
const youngBytes = () => getHeapSpaceStatistics().find((space) => space.space_name === 'new_space')!.space_used_size;

function listenTo(sound: Float32Array): () => void {
  const decoder = createStackmatDecoder(44_100);
  // `subarray` makes views without copying. 1000 blocks of 1024 samples are about 23.2 s at 44,100
  // Hz; sound shorter than that would leave the last blocks empty.
  const blocks = Array.from({ length: BLOCKS }, (_, i) => sound.subarray(i * 1024, (i + 1) * 1024));
  return () => {
    for (let i = 0; i < BLOCKS; i++) decodeStackmatSamples(decoder, blocks[i]!);
  };
}

export async function realTimersBench(): Promise<Figure[]> {
  const running = listenTo(stackmatSound(runningTo(24_000, 'S')));
  const block = await medianOf(21, () => timed(running));

  const noise = listenTo(stackmatSound(repeated(192, undefined), { level: 0, noise: () => Math.random() - 0.5 }));
  // A garbage collection within a run can make the difference negative; the median keeps a few
  // such runs from deciding the figure.
  const allocated = await medianOf(21, () => {
    const before = youngBytes();
    noise();
    return youngBytes() - before;
  });
  // Two readings with nothing between them show what reading the statistics allocates by itself,
  // which is subtracted below.
  const ofMeasuring = await medianOf(21, () => -youngBytes() + youngBytes());

  const reassembler = createQiYiTimerReassembler(madeUpSchedule);
  const [head, rest] = new SimulatedQiYiTimer().stop(9876);
  const frame = await medianOf(21, () =>
    timed(() => {
      // One reassembler serves all rounds. The result comes out of the second push, so the head
      // must go in first each time.
      for (let i = 0; i < 1000; i++) {
        reassembler.push(head!);
        decodeQiYiTimerEvent(parseQiYiTimerFrame(reassembler.push(rest!)!)!.data);
      }
    }),
  );
  return [
    { what: 'a block of 1024 samples from a running Stackmat', measured: block, atMost: 200, unit: 'µs' },
    {
      what: 'allocated by a block without a packet',
      measured: (allocated - ofMeasuring) / BLOCKS,
      atMost: 1,
      unit: 'B',
    },
    { what: 'an enciphered result of a Bluetooth timer', measured: frame, atMost: 200, unit: 'µs' },
  ];
}
