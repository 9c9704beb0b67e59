import { type BufferGeometry, InstancedBufferAttribute, InstancedMesh, type Material, Matrix4 } from 'three';

const HIDDEN = new Matrix4().makeScale(0, 0, 0);

/** One kind of thing on a cube, twice: each instance is drawn by the mesh at rest or by the one that turns. */
export class MeshPair {
  readonly resting: InstancedMesh;
  readonly moving: InstancedMesh;
  readonly both: readonly InstancedMesh[];

  constructor(
    geometry: BufferGeometry,
    material: Material,
    readonly count: number,
    simRole: string,
  ) {
    this.resting = new InstancedMesh(geometry, material, count);
    this.moving = new InstancedMesh(geometry, material, count);
    this.both = [this.resting, this.moving];
    for (const mesh of this.both) {
      mesh.frustumCulled = false;
      mesh.userData.simRole = simRole;
    }
    this.resting.matrixAutoUpdate = false;
    this.moving.count = 0;
  }

  set(
    values: Partial<Pick<InstancedMesh, 'geometry' | 'material' | 'visible' | 'renderOrder' | 'instanceColor'>>,
  ): this {
    for (const mesh of this.both) Object.assign(mesh, values);
    return this;
  }

  withColors(): this {
    return this.set({ instanceColor: new InstancedBufferAttribute(new Float32Array(3 * this.count), 3) });
  }

  /** Shares the other pair's buffers, and so stands wherever that stands. */
  following(leader: MeshPair): this {
    this.resting.instanceMatrix = leader.resting.instanceMatrix;
    this.moving.instanceMatrix = leader.moving.instanceMatrix;
    return this.set({ instanceColor: leader.resting.instanceColor });
  }

  /** Without a matrix, neither mesh draws it. */
  place(instance: number, matrix: Matrix4 | undefined, isMoving: boolean): void {
    this.resting.setMatrixAt(instance, matrix && !isMoving ? matrix : HIDDEN);
    this.moving.setMatrixAt(instance, matrix && isMoving ? matrix : HIDDEN);
  }

  uploadMatrices(): void {
    for (const mesh of this.both) mesh.instanceMatrix.needsUpdate = true;
  }
}
