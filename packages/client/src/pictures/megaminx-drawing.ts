/** The megaminx opened out into two flowers: the top face among its neighbours, and the bottom face among its own. */
import { type Point, pointAround, pointBetween } from '../base/plane-points.ts';
import { MEGAMINX_FACE_NAMES, type MegaminxFace, megaminxStateFromScramble } from '../puzzles/others/megaminx-state.ts';
import { blackOutline, closedPath, svgCanvas, svgElement } from './svg-text.ts';

export const MEGAMINX_FACE_COLORS: Readonly<Record<MegaminxFace, string>> = Object.freeze({
  U: '#ffffff',
  BL: '#ffcc00',
  BR: '#0000b3',
  R: '#dd0000',
  F: '#006600',
  L: '#8a1aff',
  D: '#999999',
  DR: '#ffffb3',
  DBR: '#ff99ff',
  B: '#71e600',
  DBL: '#ff8433',
  DL: '#88ddff',
});

const cos = (degrees: number) => Math.cos((degrees * Math.PI) / 180);
const radius = 30;
const margin = 2;
/** Between the centres of two faces that touch. */
const spacing = 2 * radius * cos(36);
const halfFlower = margin + (radius + spacing) * cos(18);
const stagger = spacing * cos(72);
const top: Point = [halfFlower + stagger / 2, margin + radius + spacing - stagger];
const bottom: Point = [top[0] + 0.6 * stagger + radius * (cos(18) + cos(36)) + halfFlower, margin + radius + spacing];

/** The angle of a pentagon's first vertex. */
const [pointUp, pointDown] = [198, 234];

/** The centre of each face, its first vertex, and the sticker at that vertex. */
const placings: Readonly<Record<MegaminxFace, readonly [Point, number, number]>> = {
  U: [top, pointUp, 0],
  BL: [pointAround(top, spacing, 234), pointDown, 2],
  BR: [pointAround(top, spacing, 306), pointDown, 2],
  R: [pointAround(top, spacing, 18), pointDown, 2],
  F: [pointAround(top, spacing, 90), pointDown, 2],
  L: [pointAround(top, spacing, 162), pointDown, 2],
  D: [bottom, pointDown, 4],
  DR: [pointAround(bottom, spacing, 126), pointUp, 4],
  DBR: [pointAround(bottom, spacing, 198), pointUp, 4],
  B: [pointAround(bottom, spacing, 270), pointUp, 4],
  DBL: [pointAround(bottom, spacing, 342), pointUp, 4],
  DL: [pointAround(bottom, spacing, 54), pointUp, 4],
};

/** The eleven stickers of a pentagon, from its first vertex round, and then its centre. */
function stickerOutlines(center: Point, firstAngle: number): Point[][] {
  const vertex = (k: number) => pointAround(center, radius, firstAngle + 72 * k);
  const onEdge = (k: number, fraction: number) => pointBetween(vertex(k), vertex(k + 1), fraction);
  // The cuts run parallel to the edges, so a corner is a rhombus.
  const inner = (k: number) => pointBetween(vertex(k), pointBetween(onEdge(k, 0.4), onEdge(k - 1, 0.6), 0.5), 2);
  const sides = [0, 1, 2, 3, 4];
  const border = sides.flatMap((k) => [
    [vertex(k), onEdge(k, 0.4), inner(k), onEdge(k - 1, 0.6)],
    [onEdge(k, 0.4), onEdge(k, 0.6), inner(k + 1), inner(k)],
  ]);
  return [...border, sides.map(inner)];
}

function faceLabel(face: MegaminxFace, [x, y]: Point, centerSticker: readonly Point[]): string {
  const heights = centerSticker.map((point) => point[1]);
  const baseline = y + Math.round(0.2 * (Math.max(...heights) - Math.min(...heights)));
  const style = { fill: '#000000', 'font-family': 'sans-serif', 'font-size': 16, 'text-anchor': 'middle' };
  return svgElement('text', { x, y: baseline, ...style }, [face]);
}

export function renderMegaminxNetSvg(scramble: string, colors: Partial<Record<MegaminxFace, string>>): string {
  const state = megaminxStateFromScramble(scramble);
  const faces = MEGAMINX_FACE_NAMES.flatMap((face, faceIndex) => {
    const [center, firstAngle, firstSticker] = placings[face];
    const outlines = stickerOutlines(center, firstAngle);
    const stickers = outlines.map((outline, drawn) => {
      const sticker = state[faceIndex * 11 + (drawn < 10 ? (drawn + firstSticker) % 10 : drawn)]!;
      const home = MEGAMINX_FACE_NAMES[Math.floor(sticker / 11)]!;
      const fill = colors[home] ?? MEGAMINX_FACE_COLORS[home];
      return svgElement('path', { d: closedPath(outline), fill, ...blackOutline(1) });
    });
    return face === 'U' || face === 'F' ? [...stickers, faceLabel(face, center, outlines[10]!)] : stickers;
  });
  return svgCanvas([304, 146], { 'stroke-linecap': 'round' }, faces);
}
