/** The flat drawings, folded back into solids and held against stickers that are really turned about axes. */
import { expect, test } from 'vitest';
import { MEGAMINX_FACE_COLORS, renderMegaminxNetSvg } from './megaminx-drawing.ts';
import { renderSq1Svg, SQ1_FACE_COLORS } from './square1-drawing.ts';

type Vector = number[];
interface Sticker {
  at: Vector;
  color: string;
}

const radians = (degrees: number) => (degrees * Math.PI) / 180;
const dot = (a: Vector, b: Vector) => a.reduce((sum, value, i) => sum + value * b[i]!, 0);
/**
 * The indices run in a circle, so this works for three coordinates only. The x axis crossed with
 * the y axis gives z.
 */
const cross = (a: Vector, b: Vector) =>
  a.map((_, i) => a[(i + 1) % 3]! * b[(i + 2) % 3]! - a[(i + 2) % 3]! * b[(i + 1) % 3]!);
/**
 * Adds up vectors, each times its factor. The first term sets the number of coordinates, so it
 * serves points on the page as well as in space, but needs at least one term.
 */
const combine = (...terms: [number, Vector][]) =>
  terms[0]![1].map((_, i) => terms.reduce((sum, [factor, vector]) => sum + factor * vector[i]!, 0));
const unit = (vector: Vector) => combine([1 / Math.hypot(...vector), vector]);
const minus = (a: Vector, b: Vector) => combine([1, a], [-1, b]);
const middle = (points: Vector[]) => combine(...points.map((point): [number, Vector] => [1 / points.length, point]));

/** Clockwise as seen from the end of the axis, everything beyond a plane across it. */
function turn(stickers: Sticker[], axis: Vector, degrees: number, plane: number): Sticker[] {
  const [cos, sin] = [Math.cos(radians(degrees)), Math.sin(radians(degrees))];
  // Rodrigues' rotation formula, with the sine negated to turn clockwise; the axis must have
  // length 1. A quarter turn about up takes the front [0, 0, 1] to the left [-1, 0, 0].
  const turned = (at: Vector) => combine([cos, at], [-sin, cross(axis, at)], [(1 - cos) * dot(axis, at), axis]);
  return stickers.map(({ at, color }) => ({ color, at: dot(axis, at) > plane ? turned(at) : at }));
}

/**
 * Reads the outlines back from the SVG. The numbers of a transform are kept in their order, and a
 * path without one gets an empty list.
 */
const pathsOf = (svg: string) =>
  Array.from(svg.matchAll(/<path d="M([^"]*)Z" fill="([^"]*)"(?: transform="([^"]*)")?/g), ([, d, color, place]) => ({
    points: d!.split(' ').map((pair) => pair.split(',').map(Number)),
    color: color!,
    place: place?.match(/-?[\d.]+/g)?.map(Number) ?? [],
  }));

function expectSameStickers(drawn: Sticker[], model: Sticker[], scramble: string): void {
  // Matches by place, not by order in the SVG. Where nothing is drawn within 0.05 of a model
  // sticker, the colour is undefined and the comparison fails.
  const seen = model.map(({ at }) => drawn.find((sticker) => Math.hypot(...minus(sticker.at, at)) < 0.05)?.color);
  expect(seen, scramble).toEqual(model.map(({ color }) => color));
}

/**
 * A fixed start makes every run use the same scrambles. The tests share this state, so adding or
 * reordering draws changes the scrambles that come later.
 */
let seed = 1;
function below(limit: number): number {
  // The product stays far below 2 to the power of 53, so no digits are lost.
  seed = (seed * 48271) % 2147483647;
  return seed % limit;
}

// x to the right, y up, z to the front.
const up = [0, 1, 0];
const down = [0, -1, 0];
/**
 * The angle between the normals of two neighbouring faces of a dodecahedron, about 63.4 degrees.
 */
const slope = Math.atan(2);
const inradius = 30 * 1.309017;
/**
 * Direction of one of the five faces round the top. Step 0 is the front, about [0, 0.447, 0.894];
 * each further step goes 72 degrees towards the right.
 */
const upperFace = (step: number) => {
  const around = radians(72 * step);
  return [Math.sin(slope) * Math.sin(around), Math.cos(slope), Math.sin(slope) * Math.cos(around)];
};
const opposite = (face: Vector) => combine([-1, face]);

/** Each flower's faces are known by where they lie round its middle one: F below U, B above D, the rest clockwise. */
function foldedMegaminx(svg: string): Sticker[] {
  const paths = pathsOf(svg);
  // Relies on the drawing order: eleven paths to a face, the middle sticker last, and the faces of
  // one flower before those of the other.
  const faces = Array.from({ length: 12 }, (_, face) => paths.slice(11 * face, 11 * face + 11));
  const centers = faces.map((face) => middle(face[10]!.points));
  return faces.flatMap((face, index) => {
    const hub = index < 6 ? 0 : 6;
    const normalOf = (which: number) => {
      if (which === hub) return hub ? down : up;
      // On the page y grows downwards. In the upper flower angle 0 is therefore straight below the
      // hub; in the lower one the sign is flipped, so that it is straight above.
      const [x, y] = minus(centers[which]!, centers[hub]!);
      const steps = (angle: number) => Math.round(angle / radians(72));
      return hub ? opposite(upperFace(steps(Math.atan2(x!, -y!)))) : upperFace(steps(Math.atan2(x!, y!)));
    };
    // A face is oriented by one neighbour: an outer face by its hub, a hub by its first outer
    // face.
    const neighbour = index === hub ? hub + 1 : hub;
    const [normal, beside] = [normalOf(index), normalOf(neighbour)];
    // What is left of the neighbour's direction after removing the part along the normal. It lies
    // in the face and matches the page direction [u, v] of the next line.
    const along = unit(combine([1, beside], [-dot(beside, normal), normal]));
    const [u, v] = unit(minus(centers[neighbour]!, centers[index]!));
    return face.map(({ points, color }) => {
      const [x, y] = minus(middle(points), centers[index]!);
      // Splits the offset from the face centre into a part towards the neighbour and a part a
      // quarter turn clockwise from it, then lays both out in space.
      const [forwards, clockwise] = [x! * u! + y! * v!, y! * u! - x! * v!];
      return { color, at: combine([inradius, normal], [forwards, along], [clockwise, cross(along, normal)]) };
    });
  });
}

test('the megaminx shows what twenty scrambles do to a dodecahedron', () => {
  const draw = (scramble: string) => foldedMegaminx(renderMegaminxNetSvg(scramble, MEGAMINX_FACE_COLORS));
  const cut = 0.67 * inradius;
  // With a negative plane, D and R turn everything except the layer at the far end of their axis,
  // while U turns its own layer alone.
  const axes: Record<string, [Vector, number]> = { U: [up, cut], D: [down, -cut], R: [opposite(upperFace(4)), -cut] };
  const degrees: Record<string, number> = { '++': 144, '--': -144, '': 72, "'": -72 };
  for (let round = 0; round < 20; round++) {
    // Seven rows of eleven moves: R and D in turn ten times, then U or U'.
    const moves = Array.from({ length: 77 }, (_, i) =>
      i % 11 === 10 ? ['U', "U'"][below(2)]! : 'RD'.charAt((i % 11) % 2) + ['++', '--'][below(2)],
    );
    const model = moves.reduce((stickers, move) => {
      const [axis, plane] = axes[move.charAt(0)]!;
      return turn(stickers, axis, degrees[move.slice(1)]!, plane);
    }, draw(''));
    // The model doesn't turn for the closing R2, so the test expects it to leave the picture
    // unchanged.
    expectSameStickers(draw(`${moves.join(' ')} R2`), model, moves.join(' '));
  }
});

/** The top is seen from above and the bottom from below; both have their right side on the right. */
const assembledSquare1 = (svg: string): Sticker[] =>
  pathsOf(svg).map(({ points, color, place: [, centerY, degrees] }) => {
    // A piece is drawn about its own origin; the transform supplies its angle and, by its height
    // on the page, the layer it belongs to.
    const [x, y] = middle(points);
    const [cos, sin] = [Math.cos(radians(degrees!)), Math.sin(radians(degrees!))];
    const level = centerY! < 120 ? 1 : -1;
    // Down on the page is the front for the top layer and the back for the bottom one, hence the
    // factor level.
    return { color, at: [x! * cos - y! * sin, level, level * (x! * sin + y! * cos)] };
  });

test('the Square-1 shows what twenty scrambles do to its pieces', () => {
  const draw = (scramble: string) => assembledSquare1(renderSq1Svg(scramble, SQ1_FACE_COLORS));
  const sliceAxis = [Math.cos(radians(15)), 0, Math.sin(radians(15))];
  const solved = draw('');
  // The sticker that lies farthest out in the given direction decides.
  const colorTowards = (side: Vector) => solved.toSorted((a, b) => dot(b.at, side) - dot(a.at, side))[0]!.color;
  expect([colorTowards([0, 0, 1]), colorTowards([1, 0, 0])]).toEqual([SQ1_FACE_COLORS.F, SQ1_FACE_COLORS.R]);

  for (let round = 0; round < 20; round++) {
    let [model, scramble] = [solved, ''];
    // Thirteen rounds: twelve turns that end in a slice, and a last one without. A rejected turn
    // repeats its round, because slices is raised only when the text is added.
    for (let slices = 0; slices <= 12; ) {
      // From -5 to 6, in steps of 30 degrees.
      const [top, bottom] = [below(12) - 5, below(12) - 5];
      const turned = turn(turn(model, up, 30 * top, 0), down, 30 * bottom, 0);
      // The last turn is free to leave a corner across the cut.
      if (slices < 12 && turned.some(({ at }) => Math.abs(dot(at, sliceAxis)) < 0.5)) continue;
      model = slices < 12 ? turn(turned, sliceAxis, 180, 0) : turned;
      scramble += `(${top}, ${bottom})${slices++ < 12 ? ' / ' : ''}`;
    }
    expect(draw(scramble)).toHaveLength(40);
    expectSameStickers(draw(scramble), model, scramble);
  }
});

test.each([
  ['', 86.547, SQ1_FACE_COLORS.F],
  ['/', 54.869, SQ1_FACE_COLORS.B],
])('after "%s" the middle slice is %d wide', (scramble, width, color) => {
  const [, drawnWidth, fill] = /<rect [^>]*?width="([^"]*)"[^>]*?fill="([^"]*)"/.exec(
    renderSq1Svg(scramble, SQ1_FACE_COLORS),
  )!;
  // closeTo allows for rounding in the drawing; by default it accepts a difference below 0.005.
  expect([Number(drawnWidth), fill]).toEqual([expect.closeTo(width), color]);
});
