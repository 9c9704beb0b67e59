/** The pictures of the six faces in one texture, three across and two down, in the order of the net. */
import { CanvasTexture, LinearFilter, SRGBColorSpace, type Texture } from 'three';
import type { CubeFace } from '../../base/cube-colors.ts';
import { cellCoordinates, NET_FACE_ORDER, NET_FACES, netIndexOf } from '../cube/cube-grid.ts';
import { FACE, STICKER_INNER } from '../define.ts';

/** The address of each face's picture. */
export type PictureFaces = Readonly<Partial<Record<CubeFace, string>>>;

const PICTURE = 384;
/** The picture's edge is drawn on into this, so that filtering never reaches a neighbour. */
const PADDING = 2;
const CELL = PICTURE + 2 * PADDING;
const [WIDTH, HEIGHT] = [3 * CELL, 2 * CELL];

function pictureCorner(face: number): [left: number, top: number] {
  const cell = NET_FACE_ORDER[face]!;
  return [(cell % 3) * CELL + PADDING, Math.floor(cell / 3) * CELL + PADDING];
}

/** The middle of a sticker's tile, in texture coordinates. */
export function pictureTileCenter(initial: number, face: number, order: number): [u: number, v: number] {
  const index = netIndexOf(...cellCoordinates(initial, order), face, order - 1, order);
  const [left, top] = pictureCorner(face);
  const middleOf = (line: number) => ((line + 0.5) / order) * PICTURE;
  return [(left + middleOf(index % order)) / WIDTH, 1 - (top + middleOf(Math.floor(index / order))) / HEIGHT];
}

/** From a sticker's own units to texture coordinates. */
export function pictureScale(order: number, stickerScale: number): [u: number, v: number] {
  const pixels = PICTURE / (order * STICKER_INNER * stickerScale);
  return [pixels / WIDTH, pixels / HEIGHT];
}

async function drawFace(context: CanvasRenderingContext2D, face: number, source: string): Promise<void> {
  const image = new Image();
  image.crossOrigin = 'anonymous';
  image.src = source;
  await image.decode().catch((cause) => {
    throw new Error('decode-failed', { cause });
  });
  // biome-ignore format: from and length in the image, then in the atlas
  const strips = (length: number, start: number) =>
    [[0, 1, start - PADDING, PADDING], [0, length, start, PICTURE], [length - 1, 1, start + PICTURE, PADDING]] as const;
  const [left, top] = pictureCorner(face);
  for (const [x, width, toX, toWidth] of strips(image.naturalWidth, left)) {
    for (const [y, height, toY, toHeight] of strips(image.naturalHeight, top)) {
      context.drawImage(image, x, y, width, height, toX, toY, toWidth, toHeight);
    }
  }
}

export async function buildPictureAtlas(sources: PictureFaces): Promise<Texture> {
  const canvas = Object.assign(document.createElement('canvas'), { width: WIDTH, height: HEIGHT });
  const context = canvas.getContext('2d');
  if (!context) throw new Error('canvas-unavailable');
  const pictured = NET_FACES.filter((face) => sources[FACE[face]!]);
  await Promise.all(pictured.map((face) => drawFace(context, face, sources[FACE[face]!]!)));
  const texture = new CanvasTexture(canvas);
  texture.setValues({ colorSpace: SRGBColorSpace, minFilter: LinearFilter, generateMipmaps: false });
  return texture;
}
