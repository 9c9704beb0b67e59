/** All that a 3D view needs of a generated puzzle, turned to face the viewer and in the display's coordinates. */
import { Move } from '../notation/alg.ts';
import { fromDisplay, toDisplay } from './display-orientation.ts';
import { type DrawnSticker, drawnSticker, gray } from './drawn-stickers.ts';
import type { Face } from './face.ts';
import type { DisplayDirection } from './geometry-options.ts';
import type { NotationMapper } from './notation-mapper.ts';
import type { PuzzleGeometry } from './puzzle-geometry.ts';

export interface Options3d {
  darkIgnoredOrbits?: boolean | undefined;
  /** One for each sticker, in place of every other colour. */
  stickerColors?: readonly string[] | undefined;
}

/** `coords` are x, y and z of each vertex in turn, counterclockwise seen from outside. */
export interface StickerData3d {
  readonly stickers: readonly (DrawnSticker & { readonly coords: number[] })[];
  readonly faces: readonly { readonly coords: number[]; readonly name: string }[];
  /** Both ends of each axis. */
  readonly axis: readonly {
    readonly coordinates: DisplayDirection;
    readonly quantumMove: Move;
    readonly order: number;
  }[];
  readonly unswizzle: (move: Move) => Move | null;
  readonly notationMapper: NotationMapper;
  /** Where a point of a face lies on a texture that is laid out as the net. */
  readonly textureMapper: { getuv(face: number, point: DisplayDirection): [u: number, v: number] };
}

const darkGray = '#222222';
const [textureWidth, textureHeight] = [2880, 2160];

export function stickerData3d(pg: PuzzleGeometry, { darkIgnoredOrbits, stickerColors }: Options3d): StickerData3d {
  const rotation = pg.getInitial3DRotation();
  const scale = 0.52 * pg.vertexDistance;
  // Flipping the y axis mirrors a polygon; reading it backwards turns it outwards again.
  const coordsOf = (polygon: Face) =>
    rotation
      .rotateface(polygon.points())
      .reverse()
      .flatMap((point) => toDisplay(point, scale));
  const onTexture = pg.generate2dmapping(textureWidth, textureHeight, 0, false, 1);
  return {
    stickers: pg.faces.flatMap((polygon, sticker) =>
      drawnSticker(pg, sticker, darkIgnoredOrbits ? darkGray : gray).map((drawn, copy, copies) => ({
        ...drawn,
        color: stickerColors?.[sticker] ?? drawn.color,
        coords: coordsOf(polygon.rotateforward((copy * polygon.length) / copies.length)),
      })),
    ),
    faces: pg.baseFaces.map((polygon, face) => ({ coords: coordsOf(polygon), name: pg.faceNames[face]![1] })),
    axis: pg.movesetgeos.flatMap(([positive, , negative], axis) => {
      const direction = pg.movePlaneNormals[axis]!.rotatepoint(rotation);
      const order = pg.movesetorders[axis]!;
      return [
        { coordinates: toDisplay(direction), quantumMove: new Move(positive, 1), order },
        { coordinates: toDisplay(direction.smul(-1)), quantumMove: new Move(negative, 1), order },
      ];
    }),
    unswizzle: (move) => pg.unswizzle(move),
    notationMapper: pg.notationMapper,
    textureMapper: {
      getuv(face, point) {
        const [x, y] = onTexture(face, fromDisplay(point, scale).rotatepoint(rotation.invrot()));
        return [x / textureWidth, 1 - y / textureHeight];
      },
    },
  };
}
