/** The cube in perspective, and the plan view: the same cube seen from above, its top row folded outward. */

import { drawArrow, parseArrowList } from './arrows.ts';
import { TRANSPARENT } from './colors.ts';
import { FACE, FACES, type Face, type PerFace, perSticker, type Vector } from './cube-faces.ts';
import { type PlanVisibility, planSimplification, sideStickerNumber } from './plan-simplification.ts';
import {
  type FaceGrid,
  type Point,
  projectFaceGrids,
  rotatedNormals,
  scaledAbout,
  shrunkCell,
  type ViewportRotation,
} from './projection.ts';
import { type ColoredCube, stickerColorAt } from './sticker-colors.ts';
import { element, polygon, svgRoot } from './svg-markup.ts';

/**
 * Turns [x, y, z] into [x, -z, y]: what was up, at negative y, comes to negative z, which is
 * toward the eye. The side faces end edge-on, below the facing limit.
 */
const FROM_ABOVE: readonly ViewportRotation[] = [[0, -90]];

/** In perspective a face is seen only once its normal leans this far toward the eye. */
const FACING_LIMIT = -0.105;

/**
 * `outlineWidth` is a factor about the middle of the picture, not a thickness: at 1 the outline
 * lies on the edge of the face, above 1 it reaches past it. The stroke has the body colour too and
 * rounds the corners.
 */
function bodyGroup(cube: ColoredCube, grids: FaceGrid[]): string {
  const { cubeSize: n, cubeColor, outlineWidth } = cube;
  const outlines = grids.map((grid) => {
    const corners = [grid(0, 0), grid(n, 0), grid(n, n), grid(0, n)];
    const outline = corners.map((corner) => scaledAbout([0, 0], outlineWidth, corner));
    return polygon(outline, cubeColor, cubeColor);
  });
  // Opacity is set on the group, so that overlapping faces blend as one shape instead of darkening
  // where they meet.
  return element('g', { opacity: cube.cubeOpacity / 100, 'stroke-width': 0.1, 'stroke-linejoin': 'round' }, outlines);
}

function stickerGroup(cube: ColoredCube, strokeOpacity: number, strokeWidth: number, stickers: string[]): string {
  const style = {
    opacity: cube.stickerOpacity / 100,
    'stroke-opacity': strokeOpacity,
    'stroke-width': strokeWidth,
    'stroke-linejoin': 'round',
  };
  return element('g', style, stickers);
}

function faceStickers(cube: ColoredCube, face: Face, grid: FaceGrid, shown?: readonly boolean[]): string {
  const stickers = perSticker(cube.cubeSize, (row, column) => {
    const color = stickerColorAt(cube, face, row, column);
    // The list is indexed by sticker number less one. Without a list the comparison is with
    // undefined, so the sticker is drawn.
    if (color === TRANSPARENT || shown?.[row * cube.cubeSize + column] === false) return '';
    return polygon(shrunkCell(grid, row, column, 0.85), color, cube.cubeColor);
  });
  return stickerGroup(cube, 0.5, cube.strokeWidth, stickers);
}

/** A side's top row. Seen edge-on it has no depth, so its lower corners are pushed outward. */
function planSideStrip(
  face: Face,
  grid: FaceGrid,
  normals: PerFace<Vector>,
  cube: ColoredCube,
  visibility: PlanVisibility,
): string[] {
  // Seen from above, a side's normal lies in the plane of the picture, so its x and y alone give
  // the outward direction.
  const [outX, outY] = normals[face];
  return Array.from({ length: cube.cubeSize }, (_, column) => {
    const color = stickerColorAt(cube, face, 0, column);
    // Columns run against the numbering: on R of a 3x3x3, column 0 is number 1 * 3 + 3 - 0 = 6,
    // held at index 5.
    if (color === TRANSPARENT || !visibility.side[sideStickerNumber(cube.cubeSize, face, column) - 1]) return '';
    // shrunkCell lists the two upper corners first. They stay at the edge of the cube, while
    // corners 2 and 3 move out by 0.2 of the cube's width.
    const corners = shrunkCell(grid, 0, column, 0.94).map(
      ([x, y], corner): Point => (corner < 2 ? [x, y] : [x + 0.2 * outX, y + 0.2 * outY]),
    );
    return polygon(corners, color, cube.cubeColor);
  });
}

function planVisibility(cube: ColoredCube): PlanVisibility {
  const { computedColors, cubeSize, colorScheme, maskColor } = cube;
  // The flag is added only when set; a plain `hideGrey: false` here would override one given in
  // `planSimplify`.
  const options = { ...cube.planSimplify, ...(cube.hideGreySides && { hideGrey: true }) };
  return planSimplification({ stickerColors: computedColors, cubeSize, colorScheme, maskColor, options });
}

/**
 * Takes the grids of all six faces, so an arrow on a face turned away is drawn as well. The line
 * width shrinks with the stickers: 0.12 / 3 = 0.04 on a 3x3x3.
 */
function arrowGroup(cube: ColoredCube, grids: PerFace<FaceGrid>): string {
  const { cubeSize: n, arrows = [] } = cube;
  const specs = typeof arrows === 'string' ? parseArrowList(arrows) : arrows;
  if (specs.length === 0) return '';
  const drawn = specs.map((spec) => drawArrow(grids, spec, n, cube.defaultArrowColor));
  return element('g', { opacity: 1, 'stroke-width': 0.12 / n, 'stroke-linecap': 'round' }, drawn);
}

/**
 * Later elements paint over earlier ones, so the layers are gathered from back to front and the
 * arrows come last. A plan view ignores the viewport rotations that were given.
 */
export function composeCubeImageSvg(cube: ColoredCube): string {
  const plan = cube.view === 'plan' ? planVisibility(cube) : undefined;
  const rotations = plan ? FROM_ABOVE : cube.viewportRotations;
  const grids = projectFaceGrids(cube.cubeSize, rotations, cube.dist);
  const normals = rotatedNormals(rotations);
  // A larger z is farther from the eye.
  const farthestFirst = [...FACES].sort((a, b) => normals[b][2] - normals[a][2]);
  const facing = farthestFirst.filter((face) => normals[face][2] < FACING_LIMIT);
  const behind = farthestFirst.filter((face) => !facing.includes(face));

  const gridOf = (face: Face) => grids[face];
  const stickersOf = (face: Face) => faceStickers(cube, face, grids[face], face === FACE.U ? plan?.up : undefined);
  const layers: string[] = [];
  // Far faces can be seen only through a translucent body. They are viewed from inside, so their
  // stickers come before the body that covers them; for the near faces it is the other way round.
  if (cube.cubeOpacity < 100) layers.push(...behind.map(stickersOf), bodyGroup(cube, behind.map(gridOf)));
  layers.push(bodyGroup(cube, facing.map(gridOf)), ...facing.map(stickersOf));
  if (plan) {
    const sides = [FACE.R, FACE.F, FACE.L, FACE.B];
    const strips = sides.flatMap((face) => planSideStrip(face, grids[face], normals, cube, plan));
    layers.push(stickerGroup(cube, 1, 0.02, strips));
  }
  return svgRoot(cube, cube.viewbox, [...layers, arrowGroup(cube, grids)]);
}
