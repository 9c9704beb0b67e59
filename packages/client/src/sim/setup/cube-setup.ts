/** Sets a cube up from solved. The turning is done on flat arrays, and each piece is touched once, at the end. */
import { Vector3 } from 'three';
import { createWorkerRpc } from '../../base/workers/worker-rpc.ts';
import type { Cube } from '../cube/cube.ts';
import { cellCoordinates } from '../cube/cube-grid.ts';
import type { MoveToken } from '../cube/move-notation.ts';
import { cubeOrientationTable } from './cube-orientations.ts';
import { applyRotationsInScript, type Placement, type RotationJob } from './layer-rotations.ts';
import { startTurnKernel } from './turn-kernel.ts';

/** The script stands in until the kernel has started, and for good if it can't. */
let fastest = applyRotationsInScript;
// Loading begins with the import and nobody waits for it. A failure is only logged, and `fastest`
// then keeps its first value.
startTurnKernel().then(
  (kernel) => {
    fastest = kernel;
  },
  (error) => console.warn('[stack-kernel] init failed', error),
);

/**
 * Looks `fastest` up at each call, so callers that hold on to this function change over to the
 * kernel too. The job's placement and occupants are overwritten, so a job serves once.
 */
export const applyRotations = (job: RotationJob): Placement => fastest(job);

const worker = createWorkerRpc<RotationJob, Placement>({
  label: 'setup worker',
  createWorker: () => new Worker(new URL('./setup.worker.ts', import.meta.url), { type: 'module', name: 'setup' }),
  makeRequest: (id, job) => ({ id, ...job }),
});

export const applyRotationsInWorker = (job: RotationJob): Promise<Placement> => worker.request(job);

type SolvedTables = Pick<RotationJob, 'flat' | 'offsets' | 'vecX' | 'vecY' | 'vecZ' | 'occupants'>;
const solvedTables = new WeakMap<Cube, SolvedTables>();

/**
 * Coordinates are counted from the middle: -1, 0, 1 for order 3 and -1.5 to 1.5 for order 4. They
 * are stored in the order of `initials` but read by instance, so that map must list its pieces by
 * instance.
 */
function buildSolvedTables({ order, initials, table }: Cube): SolvedTables {
  const along = (axis: number) =>
    Float32Array.from(initials.keys(), (cell) => cellCoordinates(cell, order)[axis]! - (order - 1) / 2);
  const occupants = new Int32Array(order ** 3);
  // One is added so that 0 can mean a cell without a piece.
  for (const { initial, instance } of initials.values()) occupants[initial] = instance + 1;
  const offsets = new Uint32Array(table.all.length + 1);
  // Running totals: layers of 9, 9 and 9 cells give 0, 9, 18, 27. `table.all` must be ordered by
  // axis × order + layer, the key that `setupJob` writes.
  for (const [key, { indices }] of table.all.entries()) offsets[key + 1] = offsets[key]! + indices.length;
  const flat = Int32Array.from(table.all.flatMap(({ indices }) => indices));
  return { flat, offsets, vecX: along(0), vecY: along(1), vecZ: along(2), occupants };
}

export function setupJob(cube: Cube, tokens: readonly MoveToken[]): RotationJob {
  const solved = solvedTables.get(cube) ?? buildSolvedTables(cube);
  solvedTables.set(cube, solved);
  const rotations: number[] = [];
  for (const token of tokens) {
    for (const { group, twist } of cube.table.convert(token)) {
      // `& 3` drops whole turns and makes backward ones positive. On axis 1 of an order 3 cube,
      // layer 2 with a twist of -1 gives code 4 + 3 = 7 and key 3 + 2 = 5.
      if (twist & 3) rotations.push(group.axisIdx * 4 + (twist & 3), group.axisIdx * cube.order + group.layer);
    }
  }
  // The arrays that a run changes are copied, or the cached solved tables would be spoilt for the
  // next setup. Orientation 0, with which `rotIdx` starts, is the unturned one.
  return {
    ...solved,
    order: cube.order,
    rotatesDesc: Uint32Array.from(rotations),
    compose: cubeOrientationTable.compose,
    vecX: solved.vecX.slice(),
    vecY: solved.vecY.slice(),
    vecZ: solved.vecZ.slice(),
    rotIdx: new Uint8Array(cube.initials.size),
    occupants: solved.occupants.slice(),
  };
}

export function showSetup(cube: Cube, { vecX, vecY, vecZ, rotIdx }: Placement): void {
  const vector = new Vector3();
  for (const cubelet of cube.initials.values()) {
    const { instance } = cubelet;
    cubelet.vector = vector.set(vecX[instance]!, vecY[instance]!, vecZ[instance]!);
    cubelet.quaternion.copy(cubeOrientationTable.quats[rotIdx[instance]!]!);
    cubelet.updateMatrix();
    cube.cubelets.set(cubelet.index, cubelet);
  }
  cube.instancedRenderer.rebuildAll();
}
