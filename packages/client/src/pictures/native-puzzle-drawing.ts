/**
 * The unofficial cut puzzles as flat nets. Cutting a puzzle is the costly step: it is done once, and gives both the
 * model that is turned and the net that is coloured.
 */
import { ExperimentalPGNotation } from '@tavrinel/vortal/geometry/notation-bridge.ts';
import { getPuzzleGeometryByDesc } from '@tavrinel/vortal/geometry/puzzle-geometry.ts';
import { KPuzzle } from '@tavrinel/vortal/model/kpuzzle.ts';
import type { Alg } from '@tavrinel/vortal/notation/alg.ts';
import type { Point } from '../base/plane-points.ts';
import { NATIVE_PUZZLE_ASPECTS, type NativePuzzleId } from '../catalogue/native-puzzle-aspects.ts';
import { NATIVE_PUZZLES } from '../catalogue/native-puzzles.ts';
import { parseWithinLimits } from '../puzzles/notation/typed-alg-limits.ts';
import { blackOutline, svgCanvas, svgElement, svgNumber, svgPoints } from './svg-text.ts';

/**
 * One sticker of the net. Orbit, piece and orientation name a place on the puzzle, not the piece
 * that stands there after the scramble.
 */
interface NetFacelet {
  readonly face: string;
  readonly orbit: string;
  readonly piece: number;
  readonly orientation: number;
  readonly points: readonly Point[];
}

interface NativeNet {
  readonly facelets: readonly NetFacelet[];
  /** By orbit, piece and orientation. */
  readonly solvedColors: Readonly<Record<string, readonly (readonly string[])[]>>;
  readonly canvas: Point;
  /** Fits the net into the canvas. */
  readonly transform: string;
}

const canvasHeight = 480;
const margin = 8;

/**
 * The lazy match ends at the first closing tag, so a face's group must not hold another group.
 */
const faceGroup = /<g>\s*<title>([^<]*)<\/title>(.*?)<\/g>/gs;
/**
 * Reads the place from the id: `CORNERS-l3-o1` is orbit `CORNERS`, piece 3, orientation 1. The id,
 * the fill and the points must come in this order within the tag.
 */
const stickerPolygon = /<polygon id="(\w+)-l(\d+)-o(\d+)"[^>]*?fill: ([^";]+)[^>]*?points="([^"]*)"/g;

/**
 * The numbers are parted by white space alone: `10 20 30 40` gives the points 10, 20 and 30, 40.
 */
function readPoints(text: string): Point[] {
  const numbers = text.trim().split(/\s+/).map(Number);
  return Array.from({ length: numbers.length / 2 }, (_, index) => [numbers[2 * index]!, numbers[2 * index + 1]!]);
}

/**
 * The tighter direction sets the scale, and the shift centres the net in the other. A net from 0
 * to 100 both ways, on a canvas of 480 by 480, is scaled by 464 / 100 = 4.64 and moved by (480 -
 * 464) / 2 = 8.
 */
function fitInto([width, height]: Point, points: readonly Point[]): string {
  const [xs, ys] = [points.map(([x]) => x), points.map(([, y]) => y)];
  const [left, right, top, bottom] = [Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)];
  const scale = Math.min((width - 2 * margin) / (right - left), (height - 2 * margin) / (bottom - top));
  const shift: Point = [(width - scale * (left + right)) / 2, (height - scale * (top + bottom)) / 2];
  return `translate(${svgPoints([shift])}) scale(${svgNumber(scale, 5)})`;
}

function readNet(id: NativePuzzleId, svg: string): NativeNet {
  const solvedColors: Record<string, string[][]> = {};
  // A centre that can turn in its place is written once for every way it can stand.
  const byOutline = new Map<string, NetFacelet>();
  for (const [, face = '', polygons = ''] of svg.matchAll(faceGroup)) {
    for (const [, orbit = '', pieceText, side, color = '', outline = ''] of polygons.matchAll(stickerPolygon)) {
      const [piece, orientation, points] = [Number(pieceText), Number(side), readPoints(outline)];
      // The colour is noted for every polygon, also for those dropped below as repeats: a turned
      // centre needs the colours of all its orientations.
      solvedColors[orbit] ??= [];
      solvedColors[orbit][piece] ??= [];
      solvedColors[orbit][piece][orientation] = color;
      // The corners are sorted because the repeats of one outline may start at different corners.
      // The first polygon stays, and its orientation is the one that is later looked up.
      const key = `${face} ${points.map(String).sort()}`;
      if (!byOutline.has(key)) byOutline.set(key, { face, orbit, piece, orientation, points });
    }
  }
  const facelets = [...byOutline.values()];
  const { visibleFacelets } = NATIVE_PUZZLES[id];
  const aspect = NATIVE_PUZZLE_ASPECTS[id];
  // A polygon that the patterns miss, or a repeat that isn't recognised, changes the count. Then
  // this throws, and no incomplete net is kept.
  if (facelets.length !== visibleFacelets) throw new Error(`Unexpected native ${id} net: ${facelets.length}`);
  const canvas: Point = [canvasHeight * aspect, canvasHeight];
  const corners = facelets.flatMap(({ points }) => points);
  return { facelets, solvedColors, canvas, transform: fitInto(canvas, corners) };
}

/**
 * Builds a puzzle's value on the first call for it and keeps it. When `build` throws, nothing is
 * stored, and the next call tries again.
 */
function oncePerPuzzle<Value>(build: (id: NativePuzzleId) => Value): (id: NativePuzzleId) => Value {
  const built = new Map<NativePuzzleId, Value>();
  return (id) => {
    if (!built.has(id)) built.set(id, build(id));
    return built.get(id)!;
  };
}

/**
 * The model and the net must come from the same geometry, since the orbit names and piece numbers
 * read from the drawing are used as keys into the model's pattern.
 */
const geometryOf = oncePerPuzzle((id) =>
  getPuzzleGeometryByDesc(NATIVE_PUZZLES[id].description, { allMoves: true, orientCenters: true, addRotations: true }),
);

export const nativePuzzleKPuzzle = oncePerPuzzle((id) => {
  const geometry = geometryOf(id);
  const definition = geometry.getKPuzzleDefinition(true);
  const experimentalPGNotation = new ExperimentalPGNotation(geometry, geometry.getOrbitsDef(true, false));
  return new KPuzzle(definition, { experimentalPGNotation });
});

const nativePuzzleNet = oncePerPuzzle((id) => readNet(id, geometryOf(id).generatesvg()));

/** The sequence, when it is of a sensible size and the puzzle has all its moves. */
export function checkTypedAlg(puzzleId: NativePuzzleId, text: string): Alg {
  // The limits come first: the loop below walks through every repeat written out, which a short
  // text such as `(()9999)9999` could make endless.
  const alg = parseWithinLimits(text);
  // The transformation itself is dropped. The call is made for the error it throws on a move that
  // the puzzle doesn't have.
  for (const move of alg.experimentalLeafMoves()) nativePuzzleKPuzzle(puzzleId).moveToTransformation(move);
  return alg;
}

export function renderNativePuzzleSvg(puzzleId: NativePuzzleId, scramble: string): string {
  const alg = checkTypedAlg(puzzleId, scramble);
  const { patternData } = nativePuzzleKPuzzle(puzzleId).defaultPattern().applyAlg(alg);
  const { facelets, solvedColors, canvas, transform } = nativePuzzleNet(puzzleId);
  const polygons = facelets.map(({ face, orbit, piece, orientation, points }) => {
    const now = patternData[orbit]!;
    // The colours belong to the piece that now stands here, and its own turn is taken off the
    // place's orientation. At orientation 0, a piece turned by 1 with three colours gives (0 - 1)
    // % 3 = -1, which `at` counts from the end: the third colour.
    const colors = solvedColors[orbit]![now.pieces[piece]!]!;
    return svgElement('polygon', {
      points: svgPoints(points),
      fill: colors.at((orientation - now.orientation[piece]!) % colors.length)!,
      'data-face': face,
      'data-facelet': `${orbit}-${piece}-${orientation}`,
    });
  });
  const net = svgElement('g', { transform, ...blackOutline(1.2) }, polygons);
  return svgCanvas(canvas, { role: 'img', 'aria-label': puzzleId }, [net]);
}
