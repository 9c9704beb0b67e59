/** What closes the hollow inside of a cube while one of its inner layers turns. */
import { BufferAttribute, BufferGeometry, Color, Mesh, Vector3 } from 'three';
import { COLORS, SIZE } from '../define.ts';
import { _PANEL } from '../render/cube-geometry.ts';
import { _PANEL_FAN_MAT, _PANEL_MAT, sharedLook } from '../render/cube-materials.ts';
import type { Cube } from './cube.ts';
import { cellIndex, faceIndexForAxis } from './cube-grid.ts';

/** Step `step` of the way round a square, on the two axes after the layer's own, each from `low` to `high`. */
function rimPoint(side: number, step: number, low: number, high: number): [number, number] {
  // biome-ignore format: one side each
  const sides: [number, number][] = [[low + step, low], [high, low + step], [high - step, high], [low, high - step]];
  return sides[side % 4]!;
}

function inAxes(axis: number, along: number, [a, b]: [number, number]): [number, number, number] {
  return axis === 0 ? [along, a, b] : axis === 1 ? [b, along, a] : [a, b, along];
}

/** Both cut faces, as triangles from the middle to each piece of the rim. */
function buildLayerFan(order: number, axis: number): BufferGeometry {
  const unit = (SIZE * (order - sharedLook.stickerGap)) / order;
  const points: number[] = [];
  for (const along of [SIZE / 2, -SIZE / 2]) {
    for (let segment = 0; segment < 4 * order; segment++) {
      points.push(...inAxes(axis, along, [0, 0]));
      for (const corner of [segment, segment + 1]) {
        const half = (order * unit) / 2;
        points.push(...inAxes(axis, along, rimPoint(Math.floor(corner / order), (corner % order) * unit, -half, half)));
      }
    }
  }
  return new BufferGeometry()
    .setAttribute('position', new BufferAttribute(new Float32Array(points), 3))
    .setAttribute('color', new BufferAttribute(new Float32Array(points.length), 3));
}

export class LayerPanel extends Mesh {
  private fanGeo: BufferGeometry | undefined;
  private readonly boxScale: Vector3;

  constructor(
    private readonly cube: Cube,
    private readonly axisIdx: number,
    private readonly layer: number,
  ) {
    super(_PANEL, _PANEL_MAT);
    this.boxScale = new Vector3().setScalar((cube.order - 2) * SIZE - 1).setComponent(axisIdx, SIZE - 1);
    this.position.setComponent(axisIdx, (layer - (cube.order - 1) / 2) * SIZE);
    this.frustumCulled = false;
    this.visible = false;
  }

  /** A dark box; on a cube of coloured blocks, a fan in the colours of its rim. */
  show(): void {
    this.visible = true;
    if (this.cube.instancedRenderer.rawCore) {
      this.fanGeo ??= buildLayerFan(this.cube.order, this.axisIdx);
      this.paintLayerFan(this.fanGeo);
      [this.geometry, this.material] = [this.fanGeo, _PANEL_FAN_MAT];
      this.scale.setScalar(1);
    } else {
      [this.geometry, this.material] = [_PANEL, _PANEL_MAT];
      this.scale.copy(this.boxScale);
    }
  }

  disposeFan(): void {
    this.fanGeo?.dispose();
    this.fanGeo = undefined;
  }

  private paintLayerFan(fan: BufferGeometry): void {
    const { order, cubelets } = this.cube;
    const colors = fan.getAttribute('color');
    const color = new Color();
    for (let triangle = 0; triangle < 8 * order; triangle++) {
      const side = Math.floor(triangle / order) % 4;
      const cell = inAxes(this.axisIdx, this.layer, rimPoint(side, triangle % order, 0, order - 1));
      const face = faceIndexForAxis((this.axisIdx + 2 - (side % 2)) % 3, side === 1 || side === 2);
      color.set(COLORS[cubelets.get(cellIndex(...cell, order))?.getColor(face) ?? '?'] ?? COLORS.Core);
      for (let corner = 0; corner < 3; corner++) colors.setXYZ(3 * triangle + corner, color.r, color.g, color.b);
    }
    colors.needsUpdate = true;
  }
}
