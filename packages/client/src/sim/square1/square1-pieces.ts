/** The Square-1's shapes. Each is drawn flat and raised along z, then laid down; a bottom piece mirrors a top one. */
import { ExtrudeGeometry, type Mesh, type Shape, Vector3 } from 'three';
import type { CubeFace } from '../../base/cube-colors.ts';
import type { Point } from '../../base/plane-points.ts';
import { bodyMaterial, roleMesh, stickerMaterial } from '../toolbox/piece-meshes.ts';
import { roundedRectShape, shapeOf, shrinkPolygonToCentroid } from '../toolbox/polygons.ts';
import { makePiece, type Piece } from '../toolbox/puzzle-model.ts';

export const SQ1_COLORS = Object.freeze({
  U: 0x141414,
  D: 0xf0f0f0,
  F: 0xd0021b,
  R: 0x00b53d,
  B: 0xff8000,
  L: 0x1f4dff,
  body: 0x0a0a0a,
});

export const HALF = 137.5;
/** Half the outer side of an edge piece, which spans 30 degrees. */
const EDGE = HALF * Math.tan(Math.PI / 12);
const LAYER_HEIGHT = 100;
const STICKER_MARGIN = 3;
export const MIDDLE_HALF_HEIGHT = 37.5;
export const SLICE_AXIS = new Vector3(HALF, 0, EDGE).normalize();

// biome-ignore format: one outline a line
const OUTLINES = {
  corner: [[0, 0], [HALF, EDGE], [HALF, HALF], [EDGE, HALF]],
  edge: [[0, 0], [HALF, -EDGE], [HALF, EDGE]],
  right: [[-EDGE, -HALF], [HALF, -HALF], [HALF, HALF], [EDGE, HALF]],
  left: [[EDGE, HALF], [-HALF, HALF], [-HALF, -HALF], [-EDGE, -HALF]],
} satisfies Record<string, Point[]>;

export const isSq1CornerPiece = (id: number): boolean => (id + (id < 8 ? 0 : 1)) % 2 === 0;

/** By piece: its top or bottom face, then its sides. */
const PIECE_FACES = 'UFL UL ULB UB UBR UR URF UF DF DRF DR DBR DB DLB DL DFL'.split(' ');

const raised = (
  shape: Shape,
  depth: number,
  bevelThickness: number,
  bevelSize: number,
  bevelOffset: number,
  bevelSegments = 1,
) => new ExtrudeGeometry(shape, { depth, bevelThickness, bevelSize, bevelOffset, bevelSegments });

function sticker(shape: Shape, face: CubeFace, stickerKey: string): Mesh {
  const color = SQ1_COLORS[face];
  return roleMesh('sticker', raised(shape, 2, 0.6, 0.6, 0), stickerMaterial(color), { stickerKey, color });
}

/** On the wall over one side of a counter-clockwise outline. */
function sideSticker(outline: readonly Point[], side: number, wallHeight: number, face: CubeFace, key: string): Mesh {
  const [from, to] = [side, side + 1].map((k) => new Vector3(...outline[k]!, wallHeight / 2)) as [Vector3, Vector3];
  const along = to.clone().sub(from);
  const [width, height] = [along.length() - 2 * STICKER_MARGIN, wallHeight - 2 * STICKER_MARGIN];
  const mesh = sticker(roundedRectShape(width, height, 0.12 * Math.min(width, height)), face, key);
  mesh.rotation.set(Math.PI / 2, 0, Math.atan2(along.y, along.x), 'ZYX');
  mesh.position.lerpVectors(from, to, 0.5);
  return mesh.translateZ(0.5);
}

function laidDown(body: ExtrudeGeometry, stickers: readonly Mesh[]): Piece {
  const piece = makePiece([roleMesh('body', body, bodyMaterial(SQ1_COLORS.body)), ...stickers]);
  piece.group.rotation.x = -Math.PI / 2;
  return piece;
}

export function buildLayerPiece(id: number): Piece {
  const [cap, ...sides] = [...PIECE_FACES[id]!] as [CubeFace, ...CubeFace[]];
  const outline = isSq1CornerPiece(id) ? OUTLINES.corner : OUTLINES.edge;
  return laidDown(raised(shapeOf(outline), LAYER_HEIGHT, 5, 20, -20, 3), [
    sticker(shrinkPolygonToCentroid(outline, 18), cap, `${cap}${id}`).translateZ(LAYER_HEIGHT + 5.5),
    ...sides.map((face, k) => sideSticker(outline, sides.length - k, LAYER_HEIGHT, face, `S${'AB'[k]}${id}`)),
  ]);
}

/** The face and the key of each sticker, along the half's outline. */
// biome-ignore format: one half a line
const MIDDLE_STICKERS = {
  right: [['F', 'M1'], ['R', 'M0'], ['B', 'M2']],
  left: [['B', 'M5'], ['L', 'M3'], ['F', 'M4']],
} as const;

export function buildMiddleHalf(half: 'right' | 'left'): Piece {
  const height = 2 * MIDDLE_HALF_HEIGHT;
  const stickers = MIDDLE_STICKERS[half].map(([face, key], side) =>
    sideSticker(OUTLINES[half], side, height, face, key),
  );
  const piece = laidDown(raised(shapeOf(OUTLINES[half]), height, 1.5, 1.5, -1.5), stickers);
  piece.group.position.y = -MIDDLE_HALF_HEIGHT;
  return piece;
}

/** How far round the upright a piece stands that begins at a slot. */
export function sq1SlotPose(slot: number, isCorner: boolean): { angleRad: number; isTop: boolean } {
  const isTop = slot < 12;
  const steps = isTop ? (isCorner ? 6 : 8) - slot : slot - (isCorner ? 16 : 15);
  return { angleRad: (steps * Math.PI) / 6, isTop };
}
