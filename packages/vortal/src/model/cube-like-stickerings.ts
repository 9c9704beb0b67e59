/** The stickerings of the cubes and the megaminx, each a list of which pieces get which preset, later ones winning. */
import { megaminxStickeringList } from './experimental-stickerings.ts';
import type { KPuzzle } from './kpuzzle.ts';
import { type PieceSelection, PuzzleStickering, StickeringManager } from './puzzle-stickering.ts';
import type { PiecePreset, StickeringMask } from './stickering-mask.ts';

/** What the builders need of a catalogue entry. */
export interface StickeredPuzzle {
  readonly id: string;
  /**
   * May return the puzzle itself or a promise of it, so the builders below await the result.
   */
  kpuzzle(): PromiseLike<KPuzzle> | KPuzzle;
}

export type Assignment = [PieceSelection, PiecePreset];

/** Selections are made when asked for, because not every puzzle has all the moves that they name. */
class CubeSelections extends StickeringManager {
  /** The U layer. */
  get LL2() {
    return this.move('U');
  }
  get orUD() {
    return this.or(this.moves(['U', 'D']));
  }
  get orLR() {
    return this.or(this.moves(['L', 'R']));
  }
  get M() {
    // All that neither L nor R changes, worked out without the move M. On a cube with more layers
    // it takes in every layer between the two, unlike a selection by the move "M".
    return this.not(this.orLR);
  }
  get F2L() {
    // Everything outside the U layer, so the centres of the other faces and the whole D layer
    // belong to it too.
    return this.not(this.LL2);
  }
  get CENTERS() {
    // Selecting by prefix takes in several orbits at once where a puzzle has more than one kind of
    // centre.
    return this.orbitPrefix('CENTER');
  }
  get EDGES() {
    return this.orbitPrefix('EDGE');
  }
  get CORNERS() {
    return this.or(['CORNER', 'C4RNER', 'C5RNER'].map((prefix) => this.orbitPrefix(prefix)));
  }
  CENTER(face: string) {
    return this.and([this.CENTERS, this.move(face)]);
  }
  EDGE(...faces: string[]) {
    // A piece must lie in all the faces given. On a 3x3x3 EDGE('U') is four edges, and EDGE('F',
    // 'R') just one.
    return this.and([this.EDGES, ...this.moves(faces)]);
  }
  get centerLL() {
    return this.CENTER('U');
  }
  get edgesLL() {
    return this.EDGE('U');
  }
  get cornersLL() {
    return this.and([this.CORNERS, this.LL2]);
  }
  /** What is left after both blocks and the last layer's corners. */
  get L6E() {
    // On a 3x3x3 the middle layer has the edges UF, UB, DF and DB and four centres; the U layer
    // adds UL and UR, which makes six edges.
    return this.or([this.M, this.edgesLL]);
  }
  get edgeFR() {
    return this.EDGE('F', 'R');
  }
  get cornerDFR() {
    // F and R share two corners on a cube, one above the other. Leaving out the U layer keeps the
    // lower one.
    return this.and([this.CORNERS, ...this.moves(['F', 'R']), this.F2L]);
  }
  get slotFR() {
    return this.or([this.cornerDFR, this.edgeFR]);
  }
  /** The pieces that each of the moves changes. */
  both(...moves: string[]) {
    return this.and(this.moves(moves));
  }
  /** The pieces that at least one of the moves changes. */
  either(...moves: string[]) {
    return this.or(this.moves(moves));
  }
  /** The part of a side layer below the U layer. */
  block(face: string) {
    return this.and([this.move(face), this.F2L]);
  }
}

/**
 * A function, so that its selections are not made until its name is asked for. A puzzle without
 * the move E can still use the entries that do not mention it.
 */
type Stickering = (s: CubeSelections) => Assignment[];

/**
 * Usually the first assignment, so that later ones can bring back single pieces such as the FR
 * slot.
 */
const dimF2L = (s: CubeSelections): Assignment => [s.F2L, 'Dim'];
/**
 * The first assignment covers the U centre along with the rest of the layer, so the centre is set
 * again after it. `setOLL` and `dimOLL` below depend on the same order.
 */
const setPLL: Stickering = (s) => [
  [s.LL2, 'PermuteNonPrimary'],
  [s.centerLL, 'Dim'],
];
const setOLL: Stickering = (s) => [
  [s.LL2, 'IgnoreNonPrimary'],
  [s.centerLL, 'Regular'],
];
const dimOLL: Stickering = (s) => [
  [s.LL2, 'Ignoriented'],
  [s.centerLL, 'Dim'],
];
const invisible: Stickering = (s) => [[s.all(), 'Invisible']];

/**
 * A Map made from the object's own entries, so a name such as "constructor" finds nothing here and
 * is treated as unsupported.
 */
const stickerings = new Map<string, Stickering>(
  Object.entries<Stickering>({
    // No assignments, so the pieces stay as a new `PuzzleStickering` has them.
    full: () => [],
    PLL: (s) => [dimF2L(s), ...setPLL(s)],
    // `dimOLL` also covers the last layer's corners, so their own preset has to follow it.
    CLS: (s) => [dimF2L(s), [s.cornerDFR, 'Regular'], ...dimOLL(s), [s.cornersLL, 'IgnoreNonPrimary']],
    OLL: (s) => [dimF2L(s), ...setOLL(s)],
    EOLL: (s) => [dimF2L(s), ...setOLL(s), [s.cornersLL, 'Ignored']],
    COLL: (s) => [dimF2L(s), [s.edgesLL, 'Ignoriented'], [s.centerLL, 'Dim'], [s.cornersLL, 'Regular']],
    OCLL: (s) => [dimF2L(s), ...dimOLL(s), [s.cornersLL, 'IgnoreNonPrimary']],
    // The last selection is the U layer without its corners, which leaves its edges and centre to
    // be dimmed.
    CPLL: (s) => [dimF2L(s), [s.cornersLL, 'PermuteNonPrimary'], [s.and([s.LL2, s.not(s.cornersLL)]), 'Dim']],
    // What is not a last layer corner already includes F2L. The corners themselves are left as
    // they were.
    CLL: (s) => [dimF2L(s), [s.not(s.cornersLL), 'Dim']],
    EPLL: (s) => [dimF2L(s), [s.LL2, 'Dim'], [s.edgesLL, 'PermuteNonPrimary']],
    ELL: (s) => [dimF2L(s), [s.LL2, 'Dim'], [s.edgesLL, 'Regular']],
    ELS: (s) => [dimF2L(s), ...setOLL(s), [s.cornersLL, 'Ignored'], [s.edgeFR, 'Regular'], [s.cornerDFR, 'Ignored']],
    LL: (s) => [dimF2L(s)],
    F2L: (s) => [[s.LL2, 'Ignored']],
    ZBLL: (s) => [dimF2L(s), ...setPLL(s), [s.cornersLL, 'Regular']],
    ZBLS: (s) => [dimF2L(s), [s.slotFR, 'Regular'], ...setOLL(s), [s.cornersLL, 'Ignored']],
    VLS: (s) => [dimF2L(s), [s.slotFR, 'Regular'], ...setOLL(s)],
    WVLS: (s) => [
      dimF2L(s),
      [s.slotFR, 'Regular'],
      [s.edgesLL, 'Ignoriented'],
      [s.centerLL, 'Dim'],
      [s.cornersLL, 'IgnoreNonPrimary'],
    ],
    LS: (s) => [dimF2L(s), [s.slotFR, 'Regular'], [s.LL2, 'Ignored'], [s.centerLL, 'Dim']],
    LSOLL: (s) => [dimF2L(s), ...setOLL(s), [s.slotFR, 'Regular']],
    LSOCLL: (s) => [dimF2L(s), ...dimOLL(s), [s.cornersLL, 'IgnoreNonPrimary'], [s.slotFR, 'Regular']],
    EO: (s) => [
      [s.CORNERS, 'Ignored'],
      [s.EDGES, 'OrientationWithoutPermutation'],
    ],
    // The pieces in both D and M are, on a 3x3x3, the D centre with the edges DF and DB.
    EOline: (s) => [
      [s.CORNERS, 'Ignored'],
      [s.EDGES, 'OrientationWithoutPermutation'],
      [s.both('D', 'M'), 'Regular'],
    ],
    // The whole D layer is made regular, its corners included, so the corners must be ignored
    // last. On a 3x3x3 the D centre and its four edges stay regular.
    EOcross: (s) => [
      [s.EDGES, 'OrientationWithoutPermutation'],
      [s.move('D'), 'Regular'],
      [s.CORNERS, 'Ignored'],
    ],
    CMLL: (s) => [dimF2L(s), [s.L6E, 'Ignored'], [s.cornersLL, 'Regular']],
    // Four corners and six edges on a 3x3x3. The corners lie outside `L6E` and are dimmed by the
    // first line, so the second restores them.
    L10P: (s) => [
      [s.not(s.L6E), 'Dim'],
      [s.cornersLL, 'Regular'],
    ],
    L6E: (s) => [[s.not(s.L6E), 'Dim']],
    // On a 3x3x3 the pieces in both M and E are the F and B centres, which the last line takes out
    // again.
    L6EO: (s) => [
      [s.not(s.L6E), 'Dim'],
      [s.L6E, 'ExperimentalOrientationWithoutPermutation2'],
      [s.and([s.CENTERS, s.orUD]), 'ExperimentalOrientationWithoutPermutation2'],
      [s.both('M', 'E'), 'Ignored'],
    ],
    Daisy: (s) => [
      [s.all(), 'Ignored'],
      [s.CENTERS, 'Dim'],
      [s.CENTER('D'), 'Regular'],
      [s.edgesLL, 'IgnoreNonPrimary'],
    ],
    Cross: (s) => [
      [s.all(), 'Ignored'],
      [s.CENTERS, 'Dim'],
      [s.CENTER('D'), 'Regular'],
      [s.EDGE('D'), 'Regular'],
    ],
    '2x2x2': (s) => [
      [s.either('U', 'F', 'R'), 'Ignored'],
      [s.and([s.CENTERS, s.either('U', 'F', 'R')]), 'Dim'],
    ],
    '2x2x3': (s) => [
      [s.all(), 'Dim'],
      [s.either('U', 'F', 'R'), 'Ignored'],
      [s.and([s.CENTERS, s.either('U', 'F', 'R')]), 'Dim'],
      [s.and([s.move('F'), s.not(s.either('U', 'R'))]), 'Regular'],
    ],
    // The three presets narrow down step by step: all pieces, then the E layer, then what E and S
    // share, which on a 3x3x3 is the L and R centres.
    G1: (s) => [
      [s.all(), 'ExperimentalOrientationWithoutPermutation2'],
      [s.move('E'), 'OrientationWithoutPermutation'],
      [s.both('E', 'S'), 'Ignored'],
    ],
    // On a 3x3x3 four centres are dimmed and all corners and edges ignored, so the U and F centres
    // are left as they were.
    L2C: (s) => [
      [s.either('L', 'R', 'B', 'D'), 'Dim'],
      [s.not(s.CENTERS), 'Ignored'],
    ],
    PBL: (s) => [
      [s.all(), 'Ignored'],
      [s.orUD, 'PermuteNonPrimary'],
    ],
    // On a 3x3x3 the block that remains is the L centre with three edges and two corners. The R
    // centre is ignored by the first line and raised to dim by the second.
    FirstBlock: (s) => [
      [s.not(s.block('L')), 'Ignored'],
      [s.CENTER('R'), 'Dim'],
    ],
    // The first two lines between them cover the whole puzzle; the last then overrides the R side
    // below the U layer.
    SecondBlock: (s) => [
      [s.not(s.block('L')), 'Ignored'],
      [s.block('L'), 'Dim'],
      [s.block('R'), 'Regular'],
    ],
    // From general to particular: the dimmed base, then the ignored corners, then five edges on a
    // 3x3x3 that show orientation, and last the DF edge and the F centre.
    EODF: (s) => [
      dimF2L(s),
      [s.or([s.cornerDFR, s.cornersLL]), 'Ignored'],
      [s.or([s.edgesLL, s.edgeFR]), 'OrientationWithoutPermutation'],
      [s.EDGE('D', 'F'), 'Regular'],
      [s.CENTER('F'), 'Regular'],
    ],
    'Void Cube': (s) => [[s.CENTERS, 'Invisible']],
    picture: invisible,
    invisible,
    'centers-only': (s) => [[s.not(s.CENTERS), 'Ignored']],
    'opposite-centers': (s) => [[s.not(s.and([s.CENTERS, s.orUD])), 'Ignored']],
    OBL: (s) => [[s.orUD, 'IgnoreNonPrimary']],
  }),
);

/** A name that nobody defined is shown all the same, dimmed. */
export function unsupportedStickering(puzzle: StickeredPuzzle, name: string, manager: StickeringManager): Assignment[] {
  // Warns and goes on instead of throwing, so the caller still gets a usable list.
  console.warn(`Unsupported stickering for ${puzzle.id}: ${name}. Setting all pieces to dim.`);
  return [[manager.all(), 'Dim']];
}

/**
 * Applies the assignments in the order of the list. Where selections overlap the order decides the
 * result, so the list must not be sorted or merged.
 */
export function stickeringOf(kpuzzle: KPuzzle, assignments: readonly Assignment[]): PuzzleStickering {
  const result = new PuzzleStickering(kpuzzle);
  for (const [selection, preset] of assignments) result.set(selection, preset);
  return result;
}

export async function cubeLikePuzzleStickering(
  puzzleLoader: StickeredPuzzle,
  stickering: string,
): Promise<PuzzleStickering> {
  const kpuzzle = await puzzleLoader.kpuzzle();
  const selections = new CubeSelections(kpuzzle);
  // The fallback is taken when the name is missing from the map. The empty list of `full` is not
  // nullish and is used as it is.
  const assignments =
    stickerings.get(stickering)?.(selections) ?? unsupportedStickering(puzzleLoader, stickering, selections);
  return stickeringOf(kpuzzle, assignments);
}

export async function cubeLikeStickeringMask(
  puzzleLoader: StickeredPuzzle,
  stickering: string,
): Promise<StickeringMask> {
  return (await cubeLikePuzzleStickering(puzzleLoader, stickering)).toStickeringMask();
}

export async function megaminxStickeringMask(
  puzzleLoader: StickeredPuzzle,
  stickering: string,
): Promise<StickeringMask> {
  // The megaminx list is consulted before the shared table, so a name that the table has but the
  // list lacks is dimmed with a warning instead of being applied.
  if (megaminxStickeringList().includes(stickering)) return cubeLikeStickeringMask(puzzleLoader, stickering);
  const kpuzzle = await puzzleLoader.kpuzzle();
  // Dimming needs nothing but `all()`, so the plain manager will do in place of `CubeSelections`.
  const dimmed = unsupportedStickering(puzzleLoader, stickering, new StickeringManager(kpuzzle));
  return stickeringOf(kpuzzle, dimmed).toStickeringMask();
}
