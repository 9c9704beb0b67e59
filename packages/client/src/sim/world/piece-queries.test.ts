/** What the models say of their pieces, held against what their moves really turn. */
import { Box3, type Object3D, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { ClockModel } from '../clock/clock-model.ts';
import { DinoModel } from '../dino/dino-model.ts';
import { HeliModel } from '../helicopter/heli-model.ts';
import { IvyModel } from '../ivy/ivy-model.ts';
import { MegaminxModel } from '../megaminx/megaminx-model.ts';
import { sharedTweener } from '../motion/tweener.ts';
import { PyraminxModel } from '../pyraminx/pyraminx-model.ts';
import { RediModel } from '../redi/redi-model.ts';
import { RexModel } from '../rex/rex-model.ts';
import { SkewbModel } from '../skewb/skewb-model.ts';
import { SquareFamilyModel } from '../square-family/square-family-model.ts';
import { Square1Model } from '../square1/square1-model.ts';
import { ownSlots } from '../toolbox/move-words.ts';
import type { PuzzleModel } from '../toolbox/puzzle-model.ts';

function after<Model extends Pick<PuzzleModel<never>, 'showScramble'>>(model: Model, scramble: string): Model {
  model.showScramble(scramble);
  return model;
}

/** The numbers of those moves that would turn a pivot now. */
const turning = <Move>(model: PuzzleModel<Move>, moves: readonly Move[], pivot: Object3D | undefined): number[] =>
  moves.flatMap((move, k) => (model.beginMove(move).some((anim) => anim.pivot === pivot) ? k : []));

/**
 * The precise box is taken from the vertices as they stand now. A box turned along with its piece
 * would be too wide, and its centre could shift.
 */
const placeOf = (pivot: Object3D): Vector3 => new Box3().setFromObject(pivot, true).getCenter(new Vector3());
const cornerMoves = ownSlots(8).map((corner) => ({ corner, dir: 1 as const }));

test('an id names the same piece wherever it has gone', () => {
  const dino = after(new DinoModel(), "UFR'");
  // The numbers are indexes into cornerMoves. beginMove is put to the same model for one corner
  // after another, so the answers hold only while asking leaves the state alone.
  expect(turning(dino, cornerMoves, dino.pieceById(9)?.pivot)).toEqual([5, 7]);
  const redi = new RediModel();
  redi.twister.setup("F'");
  expect(turning(redi, cornerMoves, redi.edgeById(9)?.pivot)).toEqual([0, 4]);
  const square = after(new Square1Model(), '/');
  // A negative product means that the pivot stands on the other side from its layerSign. One slice
  // does this to eight of the sixteen pieces.
  const crossed = ownSlots(16).filter(
    (id) => square.pieceById(id)!.pivot.position.y * square.pieceById(id)!.layerSign < 0,
  );
  expect(crossed).toEqual([4, 5, 6, 7, 8, 9, 10, 11]);
  expect([dino.pieceById(12), square.pieceById(16)]).toEqual([undefined, undefined]);
});

test('the candidates for a piece of the Rex Cube are the corners that turn it', () => {
  const rex = after(new RexModel(), "UFR DBL' UBR DFR");
  // The kinds are asked in the order in which allPivots lists the pieces, since the two lists are
  // compared place by place.
  const candidates = (['center', 'petal', 'edge'] as const).flatMap((kind) =>
    rex.stateOf(kind).map((_, id) => rex.candidateCornersForPiece(kind, id)),
  );
  expect(candidates).toEqual(rex.allPivots().map((pivot) => turning(rex, cornerMoves, pivot)));
});

test("a rotated skewb's letter for a corner turns the pieces that stand round it", () => {
  const skewb = after(new SkewbModel(), "R y F' x L");
  for (const [corner, axis] of skewb.axes.entries()) {
    // After the rotations y and x a grip may answer to another letter, so it is translated before
    // the move is begun. The first pivot to turn must be the corner piece that the state puts in
    // that grip.
    const turned = skewb.beginMove({ corner: skewb.worldLetterForGrip(corner), dir: 1 });
    expect(turned[0]).toMatchObject({ axis, pivot: skewb.cornerById(skewb.state.cornerPerm[corner]!)?.pivot });
  }
  const top = skewb.centerById(skewb.state.centerPerm[0]!)!;
  const upper = [0, 1, 2, 3].map((corner) => skewb.worldLetterForGrip(corner));
  // The numbers from `turning` run from low to high, so the letters are sorted too. A plain sort
  // compares them as text, which is right for single digits.
  expect(turning(skewb, cornerMoves, top.pivot)).toEqual(upper.sort());
});

test('a drag on a leaf of the ivy cube picks a move that carries the leaf that way', () => {
  const ivy = after(new IvyModel(), "R L' D B");
  for (const [id, leaf] of ivy.allPivots().slice(4).entries()) {
    expect(ivy.cornersForCenterPiece(id)).toHaveLength(2);
    for (const sign of [1, -1]) {
      for (const grip of ivy.cornersForCenterPiece(id)) {
        const from = placeOf(leaf);
        // Axis cross position is the way a positive turn carries the leaf, and the sign turns the
        // drag with it or against it. The real shift of the leaf must then have a clear share
        // along the drag.
        const drag = ivy.cornerAxisVec(grip).cross(from).multiplyScalar(sign);
        ivy.twister.push(ivy.pickMove(grip, sign).name);
        ivy.twister.finish();
        expect(placeOf(leaf).sub(from).dot(drag)).toBeGreaterThan(1);
        // Taken back so that the next grip and sign start from the same scramble.
        ivy.twister.undo();
      }
    }
  }
  expect(ivy.cornersForCenterPiece(6)).toEqual([]);
});

test("a rotated pyraminx's letters turn the layers that its pieces are said to be in", () => {
  const pyraminx = after(new PyraminxModel(), "R y Dw Lv L' b");
  // The index in this list is the vertex, while the letter is the one that the vertex has after
  // the rotations. So `turning` gives vertex numbers, which can be held against layersOf.
  const moves = ownSlots(4).map((vertex) => ({ vertex: pyraminx.letterFor(vertex), part: 'corner', dir: 1 }) as const);
  const layers = (['tip', 'corner', 'edge'] as const).flatMap((kind) =>
    ownSlots(kind === 'edge' ? 6 : 4).map((index) =>
      pyraminx.layersOf(kind, index).flatMap((isIn, vertex) => (isIn ? vertex : [])),
    ),
  );
  expect(layers).toEqual(pyraminx.allPieces().map(({ pivot }) => turning(pyraminx, moves, pivot)));
  expect(after(pyraminx, 'Lv').letterFor(3)).toBe(0);
});

test('a piece of the megaminx shows on the faces of the slot that its tables give it', () => {
  const megaminx = new MegaminxModel();
  const sorted = (numbers: number[]) => numbers.toSorted((a, b) => a - b);
  const facesOf = (corners: readonly number[], edges: readonly number[]) =>
    [...corners.map((id) => megaminx.cornerFaces(id)), ...edges.map((id) => megaminx.edgeFaces(id))].map(sorted);
  // In the solved puzzle ids and slots agree, so this records the faces of the slots. Later cp and
  // ep name the piece in each slot, and asking those pieces in slot order must yield the same
  // list.
  const slots = facesOf(ownSlots(20), ownSlots(30));
  const { cp, ep } = after(megaminx, "U F' L BL BR' R C A' I BF E' D F").state;
  expect(facesOf(cp, ep)).toEqual(slots);
  expect(sorted(megaminx.rankPieceIds('corner', 0).slice(0, 5))).toEqual(sorted(cp.slice(0, 5)));
  after(megaminx, 'D++');
  expect([0, 1, 11].map((id) => megaminx.centerFace(id))).toEqual([0, 4, 11]);
});

test('a piece of the Helicopter Cube stands in the slot that it is said to have', () => {
  const heli = new HeliModel();
  const slots = heli.allPivots().map(placeOf);
  after(heli, 'UF UR FR DF UF');
  // The first eight pivots are corners and the wings follow: pivot 10 is wing 2, and its slot is
  // looked up 8 places further on.
  for (const [k, place] of heli.allPivots().map(placeOf).entries())
    expect(place.distanceTo(slots[k < 8 ? heli.cornerSlotOf(k) : 8 + heli.wingSlotOf(k - 8)]!)).toBeLessThan(2);
});

test("a wedge's probe goes with it from slot to slot", () => {
  const square = new SquareFamilyModel('sq2');
  const top = square.pieces[0]!;
  // Doubling before the rounding keeps the half: a height of 87.5 gives 175. The slice flips the
  // sign.
  const heights = ['(1,0)', '(1,0) /'].map((text) => Math.round(2 * after(square, text).currentProbe(top).y));
  expect(heights).toEqual([175, -175]);
  expect(after(square, '(1,0)').currentProbe(top).distanceTo(square.pieces[11]!.probe)).toBeLessThan(20);
});

test.each<[string, (square: SquareFamilyModel) => void]>([
  ['its time', () => sharedTweener.update(5)],
  ['the next', (square) => square.animateInteraction(10, () => {})],
  ['a move', (square) => square.twister.push('/')],
  ['a reset', (square) => square.reset()],
  ['disposal', (square) => square.dispose()],
])('an interaction is landed once by %s', (_, end) => {
  const square = new SquareFamilyModel('sq2');
  const steps: number[] = [];
  square.animateInteraction(10, (progress) => {
    steps.push(progress);
    // Landing changes the puzzle here, so a second call with progress 1 would turn the slice
    // twice.
    if (progress === 1) square.applyMoveInstant({ kind: 'slice' });
  });
  sharedTweener.update(5);
  end(square);
  // Half the time gives 0.75, so the progress is eased; whatever ends the interaction then adds a
  // single 1.
  expect(steps).toEqual([0.75, 1]);
  square.finishAnimations();
  expect([steps.length, sharedTweener.length]).toEqual([2, 0]);
});

test.each(['UL4+', 'y2 UL4+'])(
  'three quarters into %s, the dials that face the viewer have gone three hours',
  (text) => {
    const clock = after(new ClockModel(), text.slice(0, -4));
    // The cut above takes off the four characters of UL4+, so what stands before it is shown at
    // once and just the last move is animated.
    clock.twister.pushMoves(clock.twister.parse(text).slice(-1));
    sharedTweener.update(15);
    // Three quarters of four hours are 3, and dial 11 counts the other way. The offsets are the
    // same after y2, so the dial numbers go with the viewer's side; landing brings them back to 0.
    const offsets = () => [0, 2, 11].map((dial) => Math.round(clock.animOffset(dial)));
    expect([clock.animating, offsets()]).toEqual([true, [3, 0, -3]]);
    clock.finishAnimations();
    expect([clock.animating, offsets()]).toEqual([false, [0, 0, 0]]);
  },
);
