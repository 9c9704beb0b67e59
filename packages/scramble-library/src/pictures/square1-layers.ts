/** The Square-1 and the Square-2: the top from above and the bottom from below, each with its front towards the bar. */

import { ctxDrawPolygon, type PointList, SVG, type Transform } from '../drawing.ts';
import type { LibraryProperties } from '../properties.ts';
import { SqCubie } from '../square1/model.ts';
import { type Palette, paletteOf } from './palette.ts';
import { rectangle, triangleHeight } from './shapes.ts';

const scale = 45;
/** From the middle of a square layer to its sides, to the cuts' ends, and to its corners. */
const toSide = 1 + triangleHeight;
const toCut = toSide / Math.cos(Math.PI / 12);
const toCorner = toSide * Math.SQRT2;
/** How far out the top stickers reach; the rest shows the sides. */
const topShare = 0.68;

/** By piece id: an edge's side stands at its id, a corner's two sides just before and at its id. */
const edgeSides = 'R-B-L-F-F-L-B-R-';
const cornerSides = 'RBBLLFFRRFFLLBBR';

const square1Palette = (properties: LibraryProperties) => paletteOf(properties, 'colsq1', 'URFDLB');
const layerAt = (x: number): Transform => [scale, x, toCorner];

/** With `splitsCorners` the two halves of a corner are pieces of their own. */
export function square1Picture(scramble: string, splitsCorners: boolean, properties: LibraryProperties): SVG {
  const state = new SqCubie();
  const firstHalves = Object.assign(new SqCubie(), { ul: 0x010010, ur: 0x010010, dl: 0x100100, dr: 0x100100 });
  scramble.split('/').forEach((part, i) => {
    const [, top = 0, bottom = 0] = /^\(\s*(-?\d+)\s*,\s*(-?\d+)\s*\)$/.exec(part.trim()) ?? [];
    const [up, down] = [top, bottom].map((amount) => ((Number(amount) % 12) + 12) % 12);
    for (const moved of [state, firstHalves]) {
      if (i > 0) moved.doMove(0);
      if (up) moved.doMove(up);
      if (down) moved.doMove(-down);
    }
  });

  const palette = square1Palette(properties);
  const picture = new SVG(4 * scale * toCorner, 2 * scale * toCorner);
  for (const [layer, side] of [1, -1].entries()) {
    const place = layerAt((1 + 2 * layer) * toCorner);
    const bar = (left: number, right: number) =>
      rectangle(left, side * (toSide + 0.1), right, side * (toCorner - 0.05));
    ctxDrawPolygon(picture, palette('L'), bar(-toSide, -0.5), place);
    ctxDrawPolygon(picture, palette(state.ml ? 'R' : 'L'), bar(-0.5, state.ml ? toSide - 1 : toSide), place);
    drawLayer(picture, place, palette, 12 * layer, state, splitsCorners && firstHalves);
  }
  return picture;
}

export function sqllImage(state: SqCubie, firstHalves: SqCubie | false, properties: LibraryProperties): SVG {
  const picture = new SVG(2 * scale * toCorner, 2 * scale * toCorner);
  drawLayer(picture, layerAt(toCorner), square1Palette(properties), 0, state, firstHalves);
  return picture;
}

/** Slots run counter-clockwise; the top's first and the bottom's last lie in the middle of the back. */
function drawLayer(
  picture: SVG,
  place: Transform,
  palette: Palette,
  firstSlot: number,
  state: SqCubie,
  firstHalves: SqCubie | false,
): void {
  const idAt = (slot: number) => state.pieceAt(firstSlot + ((slot + 12) % 12));
  for (let slot = 0; slot < 12; slot++) {
    const id = idAt(slot);
    /** Points as slots on from the start of this one, and distance from the middle. */
    const draw = (letter: string | undefined, ...points: (readonly [slots: number, reach: number])[]) => {
      const angle = (slots: number) => ((slot + slots + (firstSlot ? 9.5 : 2.5)) * Math.PI) / 6;
      const outline: PointList = [
        points.map(([slots, reach]) => reach * Math.cos(angle(slots))),
        points.map(([slots, reach]) => -reach * Math.sin(angle(slots))),
      ];
      ctxDrawPolygon(picture, palette(letter), outline, place);
    };
    const isCorner = id % 2 === 1;
    const opensCorner = isCorner && (firstHalves ? firstHalves.pieceAt(firstSlot + slot) === 1 : idAt(slot + 1) === id);
    const [from, to] = [isCorner && !opensCorner ? toCorner : toCut, opensCorner ? toCorner : toCut];
    const side = isCorner ? cornerSides[opensCorner ? id - 1 : id] : edgeSides[id];
    draw(side, [0, from * topShare], [0, from], [1, to], [1, to * topShare]);

    // A whole corner's top is one sticker, drawn with its first slot.
    if (!firstHalves && idAt(slot - 1) === id) continue;
    const secondSlot = opensCorner && !firstHalves ? [[2, toCut * topShare] as const] : [];
    draw(id < 8 ? 'U' : 'D', [0, 0], [0, from * topShare], [1, to * topShare], ...secondSlot);
  }
}
