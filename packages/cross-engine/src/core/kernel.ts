/** The compiled inner loops, and their memory. One instance serves every solver of a worker. */

interface Kernel {
  memory: WebAssembly.Memory;
  PROBES: WebAssembly.Global;
  STEPS: WebAssembly.Global;
  FOLLOWERS: WebAssembly.Global;
  PATH: WebAssembly.Global;
  CEILINGS: WebAssembly.Global;
  PAIR_CELLS: WebAssembly.Global;
  ROWS_AT_ONCE: WebAssembly.Global;
  reserve(bytes: number): number;
  fillLayer(
    table: number,
    rowTurns: number,
    rows: number,
    columnTurns: number,
    columns: number,
    steps: number,
    stepCount: number,
    depth: number,
    inwards: boolean,
  ): number;
  startPairs(crossTurns: number, crosses: number, pairTurns: number, solvedPair: number, edgeCodes: number): void;
  reachPairs(depth: number): void;
  settlePairs(firstRow: number, rows: number, depth: number): number;
  setMoves(allowed: bigint, rotations: bigint, maxRotations: number, endGrips: number): void;
  setBudget(nodes: number): void;
  search(probes: number, length: number): number;
}

/** Whom the compiled code calls; set by whoever is about to call it. */
export const listeners = { found: (): boolean => true };

let loaded: Kernel | undefined;

export async function loadKernel(binary: string | URL | BufferSource): Promise<void> {
  if (loaded) return;
  const { instance } = await WebAssembly.instantiate(await bytesOf(binary), {
    solver: { found: () => listeners.found() },
    env: {
      abort: () => {
        throw new Error('cross solver out of memory');
      },
    },
  });
  loaded ??= instance.exports as unknown as Kernel;
}

async function bytesOf(binary: string | URL | BufferSource): Promise<BufferSource> {
  if (typeof binary !== 'string' && !(binary instanceof URL)) return binary;
  const response = await fetch(binary);
  if (!response.ok) throw new Error(`fetch ${binary}: ${response.status}`);
  return response.arrayBuffer();
}

export function kernel(): Kernel {
  if (!loaded) throw new Error('cross solver module not initialized');
  return loaded;
}

/** Views go stale when the memory grows: take them anew, never keep one. */
export const bytesAt = (address: number, length: number) => new Uint8Array(kernel().memory.buffer, address, length);
export const wordsAt = (address: number, length: number) => new Int32Array(kernel().memory.buffer, address, length);

/** Copies numbers into the kernel's memory for good, and answers their address. */
export function keep(data: Uint8Array | Int32Array): number {
  const address = kernel().reserve(data.byteLength);
  bytesAt(address, data.byteLength).set(new Uint8Array(data.buffer, data.byteOffset, data.byteLength));
  return address;
}

export function lazy<T>(make: () => T): () => T {
  let made: T | undefined;
  return () => (made ??= make());
}
