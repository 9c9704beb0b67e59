/** The named stickerings of NxN cubes: for each, rules over the pieces, of which the last that fits a piece holds. */
import { cellCoordinates, cellIndex } from '../cube/cube-grid.ts';
import { FACE } from '../define.ts';
import { FM_DIM, FM_IGNORED, FM_ORIENTED, FM_ORIENTED2, FM_REGULAR, type StickeringMaskFn } from './facelet-codes.ts';
import { orientationXform } from './orientation-xform.ts';

/** The code of a piece's primary sticker, and that of its others. */
type MaskKind = readonly [primary: number, other: number];
const Regular: MaskKind = [FM_REGULAR, FM_REGULAR];
const Dim: MaskKind = [FM_DIM, FM_DIM];
const Ignored: MaskKind = [FM_IGNORED, FM_IGNORED];
/**
 * For orientation steps: a last-layer corner shows its U sticker and hides its sides.
 */
const IgnoreNonPrimary: MaskKind = [FM_REGULAR, FM_IGNORED];
/**
 * For permutation steps: the U sticker is dimmed and the sides, which tell where the piece
 * belongs, keep their colours.
 */
const PermuteNonPrimary: MaskKind = [FM_DIM, FM_REGULAR];
const Ignoriented: MaskKind = [FM_DIM, FM_IGNORED];
/** Oriented, without its permutation. */
const OWP: MaskKind = [FM_ORIENTED, FM_IGNORED];
/**
 * A second colour lets one stickering keep two sets of pieces apart, as G1 does with the middle
 * layer and the rest.
 */
const OWP2: MaskKind = [FM_ORIENTED2, FM_IGNORED];

/** A piece is known by the faces that it touches, one bit each. */
type Pieces = (faces: number) => boolean;
/**
 * One shared face is enough. A piece that must touch several faces needs both(on(...), on(...)),
 * as slotEdge does with front and right.
 */
const on =
  (...wanted: number[]): Pieces =>
  (faces) =>
    wanted.some((face) => faces & (1 << face));
const not =
  (pieces: Pieces): Pieces =>
  (faces) =>
    !pieces(faces);
const both =
  (...sets: Pieces[]): Pieces =>
  (faces) =>
    sets.every((pieces) => pieces(faces));
const either =
  (...sets: Pieces[]): Pieces =>
  (faces) =>
    sets.some((pieces) => pieces(faces));
/**
 * The order decides which sticker is primary: the first of these faces that a piece touches. A
 * corner's is therefore on U or D, and a middle-layer edge's is on F or B, which the orientation
 * stickerings rely on.
 */
const PRIMARY_FIRST = [FACE.U, FACE.D, FACE.F, FACE.B, FACE.R, FACE.L];
const withStickers =
  (count: number): Pieces =>
  (faces) =>
    PRIMARY_FIRST.filter((face) => faces & (1 << face)).length === count;

const all: Pieces = () => true;
/**
 * Kinds go by the number of outer faces touched, so on big cubes every piece with one outer face
 * counts as a centre and wings count as edges. A 2x2x2 has corners only.
 */
const [centre, edge, corner] = [withStickers(1), withStickers(2), withStickers(3)];
const [lastLayer, firstLayer, left, right, front] = [on(FACE.U), on(FACE.D), on(FACE.L), on(FACE.R), on(FACE.F)];
const [innerX, innerY, innerZ] = [not(on(FACE.L, FACE.R)), not(on(FACE.D, FACE.U)), not(on(FACE.B, FACE.F))];
const [topOrBottom, below] = [not(innerY), not(lastLayer)];
const [llCentre, llEdge, llCorner] = [both(lastLayer, centre), both(lastLayer, edge), both(lastLayer, corner)];
/**
 * The edge kind already leaves out the corners, but the corner needs below, or the U corner above
 * the slot would count as well.
 */
const [slotEdge, slotCorner] = [both(front, right, edge), both(front, right, corner, below)];
const slot = either(slotEdge, slotCorner);
/**
 * Adds the U edges on the left and right to the slices between L and R.
 */
const mRegion = either(innerX, llEdge);
const leftBlock = both(left, below);
/**
 * These name what lies outside the block: the 2x2x2 keeps pieces clear of U, L and B, and the
 * 2x2x3 also takes in the L side.
 */
const [beyond222, beyond223] = [on(FACE.U, FACE.L, FACE.B), on(FACE.U, FACE.B)];

/**
 * Within a list the later rule wins, so broad rules come first and exceptions after them.
 * Extending a list by spreading it works for the same reason: ZBLL appends full corners to pll and
 * overrides its corner rule.
 */
type Rule = readonly [Pieces, MaskKind];
const dimBelow: Rule = [below, Dim];
const oll: Rule[] = [dimBelow, [lastLayer, IgnoreNonPrimary], [llCentre, Regular]];
const pll: Rule[] = [dimBelow, [lastLayer, PermuteNonPrimary], [llCentre, Dim]];
const ocll: Rule[] = [dimBelow, [lastLayer, Ignoriented], [llCentre, Dim], [llCorner, IgnoreNonPrimary]];

// biome-ignore format: one stickering a line
const STICKERINGS = new Map<string, readonly Rule[]>([
  ['OLL', oll],
  ['PLL', pll],
  ['LL', [dimBelow]],
  ['EOLL', [...oll, [llCorner, Ignored]]],
  ['COLL', [dimBelow, [llEdge, Ignoriented], [llCentre, Dim]]],
  ['OCLL', ocll],
  ['CPLL', [[all, Dim], [llCorner, PermuteNonPrimary]]],
  ['CLL', [[not(llCorner), Dim]]],
  ['EPLL', [[all, Dim], [llEdge, PermuteNonPrimary]]],
  ['ELL', [[not(llEdge), Dim]]],
  ['ZBLL', [...pll, [llCorner, Regular]]],
  ['LS', [dimBelow, [slot, Regular], [lastLayer, Ignored], [llCentre, Dim]]],
  ['LSOLL', [...oll, [slot, Regular]]],
  ['LSOCLL', [...ocll, [slot, Regular]]],
  ['ELS', [...oll, [llCorner, Ignored], [slotEdge, Regular], [slotCorner, Ignored]]],
  ['CLS', [...ocll, [slotCorner, Regular]]],
  ['ZBLS', [...oll, [slot, Regular], [llCorner, Ignored]]],
  ['VLS', [...oll, [slot, Regular]]],
  ['WVLS', [...ocll, [slot, Regular]]],
  ['AF2L', [[lastLayer, Ignored], [slot, Ignored]]],
  ['F2L', [[lastLayer, Ignored]]],
  ['Daisy', [[all, Ignored], [llCentre, Regular], [both(firstLayer, edge), IgnoreNonPrimary]]],
  ['Cross', [[all, Ignored], [both(centre, innerY), Dim], [both(firstLayer, not(corner)), Regular]]],
  ['EO', [[corner, Ignored], [edge, OWP]]],
  ['EOline', [[corner, Ignored], [edge, OWP], [both(firstLayer, innerX), Regular]]],
  ['EOcross', [[edge, OWP], [firstLayer, Regular], [corner, Ignored]]],
  ['FirstBlock', [[not(leftBlock), Ignored], [both(right, centre), Dim]]],
  ['SecondBlock', [[all, Ignored], [leftBlock, Dim], [both(right, below), Regular]]],
  ['CMLL', [dimBelow, [mRegion, Ignored]]],
  ['L10P', [[not(mRegion), Dim], [llCorner, Regular]]],
  ['L6E', [[not(mRegion), Dim]]],
  ['L6EO', [[all, Dim], [mRegion, OWP2], [both(innerX, innerY), Ignored]]],
  ['2x2x2', [[beyond222, Ignored], [both(beyond222, centre), Dim]]],
  ['2x2x3', [[all, Dim], [beyond223, Ignored], [both(beyond223, centre), Dim], [both(left, not(beyond223)), Regular]]],
  ['EODF', [dimBelow, [either(slotCorner, llCorner), Ignored], [either(llEdge, slotEdge), OWP],
    [both(firstLayer, front, edge), Regular], [both(front, centre), Regular]]],
  ['G1', [[all, OWP2], [innerY, OWP], [both(innerY, innerZ), Ignored]]],
  ['OBL', [[topOrBottom, IgnoreNonPrimary]]],
  ['PBL', [[all, Ignored], [topOrBottom, PermuteNonPrimary]]],
  ['L2C', [[on(FACE.L, FACE.R, FACE.B, FACE.D), Dim], [not(centre), Ignored]]],
  ['opposite-centers', [[not(both(centre, topOrBottom)), Ignored]]],
  ['centers-only', [[not(centre), Ignored]]],
]);

export function stickeringMaskFn(order: number, name: string, orientation = ''): StickeringMaskFn | undefined {
  const rules = STICKERINGS.get(name);
  // Undefined lets a caller try the stage masks next. Below order 2 a cell would touch opposite
  // faces at once, and the piece kinds would mean nothing.
  if (!rules || order < 2) return undefined;
  const { map, facePerm } = orientationXform(orientation);
  const last = order - 1;
  // Only odd orders have a single middle cell on top, for order 3 at (1, 2, 1). The -1 matches no
  // cell.
  const shownTopCentre = name === 'Cross' && order % 2 === 1 ? cellIndex(last / 2, last, last / 2, order) : -1;
  return (initial, face) => {
    // Compared before any rotation is applied, so Cross shows the centre that is on top as the
    // cube is held, not the one the mask was written for.
    if (initial === shownTopCentre && face === FACE.U) return FM_REGULAR;
    const cell = map(...cellCoordinates(initial, order), last);
    // Filtering keeps the order of PRIMARY_FIRST, so touched[0] is the primary face. A face number
    // holds its axis in the upper bits and the low or high end in the last bit: (1, 2, 1) on order
    // 3 touches U alone.
    const touched = PRIMARY_FIRST.filter((side) => cell[side >> 1] === (side & 1) * last);
    const faces = touched.reduce<number>((bits, side) => bits | (1 << side), 0);
    // A piece that fits no rule is shown in full, which is why F2L needs only the rule that
    // ignores the last layer.
    const [primary, other] = rules.findLast(([pieces]) => pieces(faces))?.[1] ?? Regular;
    // The touched faces are in the mask's own frame, so the sticker's face must be turned into it
    // too; otherwise a cube held x2 would have primary and other stickers mixed up.
    return facePerm[face] === touched[0] ? primary : other;
  };
}
