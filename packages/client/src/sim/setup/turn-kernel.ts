/** The compiled form of `layer-rotations.ts`; its source is `assembly/turn-kernel.ts`. */
import wasm from '../../../wasm/turn-kernel.wasm?url&inline';
import type { Placement, RotationJob } from './layer-rotations.ts';

interface Kernel {
  readonly memory: WebAssembly.Memory;
  free_memory(): number;
  apply_rotates(...addressesAndCounts: number[]): void;
}

const PAGE_BYTES = 65_536;
const bytesOf = (array: ArrayBufferView) => new Uint8Array(array.buffer, array.byteOffset, array.byteLength);

/**
 * Copies the job into the kernel's memory, runs it there and copies the changed arrays back into
 * the job, so that callers see the same effects as with the script.
 */
function run({ memory, free_memory, apply_rotates }: Kernel, job: RotationJob): Placement {
  const { order, rotatesDesc, flat, offsets, vecX, vecY, vecZ, rotIdx, occupants, compose } = job;
  // Their order is that of the kernel's arguments. The unnamed array is its scratch space, room
  // for one layer.
  const arrays = [
    rotatesDesc,
    flat,
    offsets,
    vecX,
    vecY,
    vecZ,
    rotIdx,
    occupants,
    new Int32Array(order * order),
    compose,
  ];
  let end = free_memory();
  const addresses = arrays.map(({ byteLength }) => {
    // Rounds up to a multiple of 4 for the 32-bit arrays: after 26 bytes of `rotIdx` at 1000,
    // `occupants` starts at 1028, not 1026.
    const address = Math.ceil(end / 4) * 4;
    end = address + byteLength;
    return address;
  });
  // Memory grows by whole pages, so a lack of 70,000 bytes takes two.
  if (end > memory.buffer.byteLength) memory.grow(Math.ceil((end - memory.buffer.byteLength) / PAGE_BYTES));
  // Only now: growing detaches every view made before.
  const heap = new Uint8Array(memory.buffer);
  for (const [index, array] of arrays.entries()) heap.set(bytesOf(array), addresses[index]);
  // The number of pairs goes in right after the first address.
  apply_rotates(addresses[0]!, rotatesDesc.length / 2, ...addresses.slice(1), order);
  for (const array of [vecX, vecY, vecZ, rotIdx, occupants]) {
    const address = addresses[arrays.indexOf(array)]!;
    bytesOf(array).set(heap.subarray(address, address + array.byteLength));
  }
  return { vecX, vecY, vecZ, rotIdx };
}

export async function startTurnKernel(): Promise<(job: RotationJob) => Placement> {
  const { instance } = await WebAssembly.instantiate(await (await fetch(wasm)).arrayBuffer());
  return (job) => run(instance.exports as unknown as Kernel, job);
}
