/** The materials that all cubes share, and the few settings of their look that they share with them. */
import { DoubleSide, type Material, MeshBasicMaterial, MeshPhongMaterial, Vector2 } from 'three';
import { COLORS, STICKER_CORNER_RADIUS, STICKER_GAP_DEFAULT, STICKER_INNER } from '../define.ts';

/**
 * Lies behind the stickers, the farther the steeper it is seen. A hidden bevel seen edge-on has so steep a depth that
 * single pixels of it would come out in front, as dark specks.
 */
export const CORE = new MeshPhongMaterial({
  color: COLORS.Core,
  specular: COLORS.Gray,
  shininess: 2,
  polygonOffset: true,
  polygonOffsetFactor: 1,
  polygonOffsetUnits: 1,
});
export const CORE_BASIC = new MeshBasicMaterial({ color: COLORS.Core });
export const TRANS = new MeshBasicMaterial({ color: COLORS.Gray, transparent: true, opacity: 0.1, depthWrite: false });

const panel = { vertexColors: true, side: DoubleSide };
export const _PANEL_MAT = new MeshBasicMaterial(panel);
/** Drawn just in front of the pieces' walls, which lie in the same plane. */
export const _PANEL_FAN_MAT = new MeshBasicMaterial({
  ...panel,
  polygonOffset: true,
  polygonOffsetFactor: -1,
  polygonOffsetUnits: -1,
});

const plainStickerShape = () => new Vector2(STICKER_INNER / 2 - STICKER_CORNER_RADIUS, STICKER_CORNER_RADIUS);

export const sharedLook = {
  stickerGap: STICKER_GAP_DEFAULT,
  /** For shaders: half the straight part of a sticker's side, and the radius of its corners. */
  stickerShape: { value: plainStickerShape() },
};

/** Outlines and the grooves of coloured blocks follow the stickers' size. */
export function setStickerShapeScale(scale: number): void {
  sharedLook.stickerShape.value.copy(plainStickerShape()).multiplyScalar(scale);
}

export function setMaterialOpacity(material: Material, opacity: number, transparent = opacity < 1): void {
  if (material.opacity === opacity && material.transparent === transparent) return;
  material.setValues({ opacity, transparent });
  material.needsUpdate = true;
}
