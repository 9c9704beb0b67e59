/**
 * The two-phase search for a short solution of the 3x3x3.
 *
 * Phase 1 leads into the subgroup of U, D, R2, F2, L2 and B2, phase 2 solves there. Six versions of the cube are searched
 * side by side (seen along each axis, and the same for its inverse), and moves may be put in front of them: short first
 * phases are cheap, so many starts beat long searches. What callers want differently is in `SearchLimits`.
 */
import { CubieCube, moveCube, multiply } from './cubie-cube.ts';
import {
  CornConjugate,
  EdgeConjugate,
  phase2Moves,
  Sym8Move,
  SymMove,
  SymMoveUD,
  SymMult,
  SymMultInv,
  URFConjugate,
  urfMove,
} from './symmetry.ts';
import {
  CCombPConj,
  CPermMove,
  EPermCCombPPrun,
  EPermMove,
  EPermR2S,
  ESym2CSym,
  FlipMove,
  FlipR2S,
  FlipS2RF,
  initPrunTables,
  MCPermPrun,
  MPermConj,
  MPermMove,
  Perm2CombP,
  PermInvEdgeSym,
  SliceConj,
  SliceFlipPrun,
  SliceMove,
  SliceTwstPrun,
  TwstFlipPrun,
  TwstMove,
  TwstR2S,
} from './tables.ts';

export interface SearchLimits {
  /** The longest solution wanted. */
  maxDepth: number;
  /** How many first phases to examine before giving up. */
  probeMax: number;
  /** How many to examine before the best solution so far will do. */
  probeMin: number;
}

export interface SearchStyle {
  /** Leave out versions of a symmetric cube that repeat others; such a cube then gets no moves in front. */
  skipSymmetricVersions: boolean;
  /** Also turn the last move of the first phase the other way when the second begins. */
  turnLastMove: boolean;
}

const MAX_PRE_MOVES = 20;
/** With moves in front, a first phase has at least this length. */
const MIN_PHASE1_AFTER_PRE_MOVES = 7;
const MAX_PHASE2 = 12;
const NONE = -1;

const STOP = 0;
const GO_ON = 1;
const LEAVE_FACE = 2;

/** Clockwise quarter turns of R, F, L and B: the moves that can end a useful run of moves in front. */
const leavesSubgroup = (move: number) => move === 3 || move === 6 || move === 12 || move === 15;

const otherWay = (move: number) => move + 2 - 2 * (move % 3);
const halfTurnOf = (move: number) => move + 1 - (move % 3);

/**
 * For each phase-2 move, as bits, those that may not follow it: the same face, and the opposite one where that would only
 * repeat the other order. The last entry is for no move.
 */
const ckmv2bit = Uint16Array.from([...phase2Moves, NONE], (last) =>
  phase2Moves.reduce((bits, move, m) => bits | (last !== NONE && cannotFollow(move, last) ? 1 << m : 0), 0),
);

function cannotFollow(move: number, last: number): boolean {
  const [face, lastFace] = [Math.floor(move / 3), Math.floor(last / 3)];
  return face === lastFace || face === lastFace - 3;
}

/** How many further powers of its face come after each phase-2 move. */
const powersLeft = Uint8Array.of(2, 1, 0, 0, 0, 2, 1, 0, 0, 0);

const edgeCornerBound = (edges: number, corners: number) =>
  EPermCCombPPrun[
    (edges >> 4) * 140 +
      CCombPConj[(Perm2CombP[corners >> 4]! << 4) | SymMultInv[((edges & 15) << 4) | (corners & 15)]!]!
  ]!;

const cornerSliceBound = (corners: number, slice: number) =>
  MCPermPrun[(corners >> 4) * 24 + MPermConj[(slice << 4) | (corners & 15)]!]!;

const twistFlipBound = (twist: number, flip: number) =>
  TwstFlipPrun[((twist >> 3) << 11) | FlipS2RF[flip ^ (twist & 7)]!]!;

function inverseEdges(edges: number): number {
  const inverse = PermInvEdgeSym[edges >> 4]!;
  return (inverse & ~15) | SymMult[((inverse & 15) << 4) | (edges & 15)]!;
}

function inverseCorners(corners: number): number {
  const inverse = ESym2CSym(PermInvEdgeSym[corners >> 4]!);
  return (inverse & ~15) | SymMult[((inverse & 15) << 4) | (corners & 15)]!;
}

const moveNames = Array.from('URFDLB').flatMap((face) => [`${face}  `, `${face}2 `, `${face}' `]);

/** Every move takes three characters. */
export const movesToText = (moves: readonly number[]) => moves.map((move) => moveNames[move]).join('');

/** The moves that undo these. */
export const invertMoves = (moves: readonly number[]) => moves.map(otherWay).reverse();

/** Adds a move to a solution, merging it with the last ones where they turn the same face. */
function append(solution: number[], move: number): void {
  const face = Math.floor(move / 3);
  const faceAt = (i: number) => Math.floor(solution[i]! / 3);
  let i = solution.length - 1;
  if (i > 0 && faceAt(i) === (face + 3) % 6 && faceAt(i - 1) === face) i--;
  if (i < 0 || faceAt(i) !== face) {
    solution.push(move);
    return;
  }
  const quarters = ((solution[i]! % 3) + (move % 3) + 2) % 4;
  if (quarters === 0) solution.splice(i, 1);
  else solution[i] = face * 3 + quarters - 1;
}

export class TwoPhaseSearch {
  /** The best solution so far, as moves of the given cube. */
  solution: number[] | undefined;

  private readonly versions = Array.from({ length: 6 }, () => new CubieCube());
  private skippedVersions = 0;
  private maxPreMoves = MAX_PRE_MOVES;
  /** For each version, as bits over the moves, those that may not begin and end its solution. */
  private firstFilters: readonly number[] = [];
  private lastFilters: readonly number[] = [];
  private firstFilter = 0;
  private lastFilter = 0;

  private readonly preMoves = new Int32Array(MAX_PRE_MOVES);
  private readonly preMoveCubes = Array.from({ length: MAX_PRE_MOVES }, () => new CubieCube());
  private preMoveLength = 0;
  /** The first phase's moves, then the second's. */
  private moves = new Int32Array(0);
  /** The cube after 0, 1, … moves of the first phase; those up to `validPath` are current. */
  private path: CubieCube[] = [];
  private validPath = 0;

  private version = 0;
  /** First phase with and without the moves in front. */
  private length1 = 0;
  private depth1 = 0;
  private mayEndEarly = false;
  /** Every solution must be shorter than this. */
  private bound = 0;
  private probes = 0;
  private probeMax = 0;
  private probeMin = 0;
  /** On the way back to where the last search stopped. */
  private resuming = false;

  private readonly preMoveTurned = new CubieCube();
  private readonly moveTurned = new CubieCube();

  constructor(private readonly style: SearchStyle) {}

  /** Searches a new cube. False when the probes ran out before the search was through. */
  begin(
    cube: CubieCube,
    limits: SearchLimits,
    firstFilters: readonly number[] = [],
    lastFilters: readonly number[] = [],
  ): boolean {
    initPrunTables();
    const turning = new CubieCube().copy(cube);
    this.versions.forEach((version, i) => {
      if (i === 3) turning.invFrom(cube);
      version.copy(turning);
      URFConjugate(turning);
    });
    this.skippedVersions = this.style.skipSymmetricVersions ? this.repeatedVersions() : 0;
    this.maxPreMoves = this.skippedVersions ? 0 : MAX_PRE_MOVES;
    this.firstFilters = firstFilters;
    this.lastFilters = lastFilters;
    this.bound = limits.maxDepth + 1;
    while (this.path.length < limits.maxDepth + 2) this.path.push(new CubieCube());
    this.moves = new Int32Array(limits.maxDepth + 2 + MAX_PHASE2);
    this.length1 = 0;
    this.version = 0;
    this.validPath = 0;
    this.resuming = false;
    return this.run(limits);
  }

  /** Goes on from where the last search stopped, for a shorter solution. */
  resume(limits: Omit<SearchLimits, 'maxDepth'>): boolean {
    this.resuming = true;
    return this.run(limits);
  }

  /** Makes `resume` find nothing. */
  forget(): void {
    this.bound = 0;
  }

  /** Versions that are another one seen under a symmetry, as bits. */
  private repeatedVersions(): number {
    const cube = this.versions[0]!;
    const seen = new CubieCube();
    const orderClass = (of: CubieCube) => EPermR2S[of.getCPerm()]! >> 4;
    const repeats = (version: CubieCube) => {
      if (orderClass(version) !== orderClass(cube)) return false;
      for (let s = 0; s < 16; s++) {
        CornConjugate(version, s, seen);
        EdgeConjugate(version, s, seen);
        if (seen.equals(cube)) return true;
      }
      return false;
    };
    const [, second, third, ...inverses] = this.versions;
    return (
      (repeats(second!) ? 0b010010 : 0) | (repeats(third!) ? 0b100100 : 0) | (inverses.some(repeats) ? 0b111000 : 0)
    );
  }

  private run(limits: Omit<SearchLimits, 'maxDepth'>): boolean {
    this.solution = undefined;
    this.probes = 0;
    this.probeMax = limits.probeMax;
    this.probeMin = Math.min(limits.probeMin, limits.probeMax);
    for (; this.length1 < this.bound; this.length1++) {
      for (; this.version < 6; this.version++) {
        if ((this.skippedVersions >> this.version) & 1) continue;
        this.firstFilter = this.firstFilters[this.version] ?? 0;
        this.lastFilter = this.lastFilters[this.version] ?? 0;
        if (this.searchPreMoves(this.maxPreMoves, NONE, this.versions[this.version]!) === STOP) return false;
      }
      this.version = 0;
    }
    return true;
  }

  private searchPreMoves(left: number, last: number, cube: CubieCube): number {
    const length = this.maxPreMoves - left;
    if (length === 1 && (this.lastFilter >> last) & 1) return GO_ON;
    this.preMoveLength = length;
    const startsHere = this.resuming ? this.depth1 === this.length1 - length : length === 0 || leavesSubgroup(last);
    if (startsHere) {
      this.depth1 = this.length1 - length;
      this.path[0]!.copy(cube);
      this.validPath = 0;
      this.mayEndEarly = this.depth1 === MIN_PHASE1_AFTER_PRE_MOVES && length > 0;
      if (this.startPhase1(cube) === STOP) return STOP;
    }
    if (left === 0 || length + MIN_PHASE1_AFTER_PRE_MOVES >= this.length1) return GO_ON;

    const isLast = left === 1 || length + MIN_PHASE1_AFTER_PRE_MOVES + 1 >= this.length1;
    const lastAxis = last === NONE ? NONE : Math.floor(last / 3) % 3;
    const next = this.preMoveCubes[left - 1]!;
    for (let move = 0; move < 18; move++) {
      if (Math.floor(move / 3) % 3 === lastAxis || (isLast && !leavesSubgroup(move))) continue;
      if (this.resuming && move !== this.preMoves[length]) continue;
      multiply(moveCube[move]!, cube, next);
      this.preMoves[length] = move;
      if (this.searchPreMoves(left - 1, move, next) === STOP) return STOP;
    }
    return GO_ON;
  }

  private startPhase1(cube: CubieCube): number {
    const depth = this.depth1;
    const twist = TwstR2S[cube.getTwst()]!;
    const flip = FlipR2S[cube.getFlip()]!;
    let bound = twistFlipBound(twist, flip);
    if (bound > depth) return GO_ON;
    const slice = cube.getSlice();
    bound = Math.max(
      bound,
      SliceTwstPrun[(twist >> 3) * 495 + SliceConj[(slice << 3) | (twist & 7)]!]!,
      SliceFlipPrun[(flip >> 3) * 495 + SliceConj[(slice << 3) | (flip & 7)]!]!,
    );
    if (bound > depth) return GO_ON;
    // The same cube with the R–L and F–B axes exchanged gives a second look at twist and flip.
    CornConjugate(cube, 1, this.moveTurned);
    EdgeConjugate(cube, 1, this.moveTurned);
    const turnedTwist = TwstR2S[this.moveTurned.getTwst()]!;
    const turnedFlip = FlipR2S[this.moveTurned.getFlip()]!;
    bound = Math.max(bound, twistFlipBound(turnedTwist, turnedFlip));
    if (bound > depth) return GO_ON;
    return this.searchPhase1(twist, flip, slice, turnedTwist, turnedFlip, bound, depth, NONE);
  }

  private searchPhase1(
    twist: number,
    flip: number,
    slice: number,
    turnedTwist: number,
    turnedFlip: number,
    bound: number,
    left: number,
    lastFace: number,
  ): number {
    if (this.firstFilter && left === this.depth1 - 1 && (this.firstFilter >> (lastFace * 3)) & 1) return GO_ON;
    if (bound === 0 && left < 5) {
      if (left > 0 && !this.mayEndEarly) return GO_ON;
      this.depth1 -= left;
      const outcome = this.startPhase2();
      this.depth1 += left;
      return outcome;
    }
    for (let face = 0; face < 6; face++) {
      if (face === lastFace || face === lastFace - 3) continue;
      for (let move = face * 3; move < face * 3 + 3; move++) {
        if (this.resuming && move !== this.moves[this.depth1 - left]) continue;

        const nextSlice = SliceMove[slice * 18 + move]!;
        const nextTwist = TwstMove[(twist >> 3) * 18 + Sym8Move[(move << 3) | (twist & 7)]!]! ^ (twist & 7);
        let next = SliceTwstPrun[(nextTwist >> 3) * 495 + SliceConj[(nextSlice << 3) | (nextTwist & 7)]!]!;
        if (next > left) break;
        if (next === left) continue;
        const nextFlip = FlipMove[(flip >> 3) * 18 + Sym8Move[(move << 3) | (flip & 7)]!]! ^ (flip & 7);
        next = Math.max(next, SliceFlipPrun[(nextFlip >> 3) * 495 + SliceConj[(nextSlice << 3) | (nextFlip & 7)]!]!);
        if (next > left) break;
        if (next === left) continue;
        next = Math.max(next, twistFlipBound(nextTwist, nextFlip));
        if (next > left) break;
        if (next === left) continue;

        const turned = SymMove[3 * 18 + move]! << 3;
        const nextTurnedTwist =
          TwstMove[(turnedTwist >> 3) * 18 + Sym8Move[turned | (turnedTwist & 7)]!]! ^ (turnedTwist & 7);
        const nextTurnedFlip =
          FlipMove[(turnedFlip >> 3) * 18 + Sym8Move[turned | (turnedFlip & 7)]!]! ^ (turnedFlip & 7);
        const nextTurned = twistFlipBound(nextTurnedTwist, nextTurnedFlip);
        if (nextTurned > left) break;
        if (nextTurned === left) continue;

        const step = this.depth1 - left;
        this.moves[step] = move;
        if (this.validPath > step) this.validPath = step;
        const outcome = this.searchPhase1(
          nextTwist,
          nextFlip,
          nextSlice,
          nextTurnedTwist,
          nextTurnedFlip,
          next,
          left - 1,
          face,
        );
        if (outcome === STOP) return STOP;
        if (outcome === LEAVE_FACE) break;
      }
    }
    return GO_ON;
  }

  private startPhase2(): number {
    this.resuming = false;
    if (this.probes >= (this.solution ? this.probeMin : this.probeMax)) return STOP;
    this.probes++;
    for (; this.validPath < this.depth1; this.validPath++) {
      const step = this.validPath;
      multiply(this.path[step]!, moveCube[this.moves[step]!]!, this.path[step + 1]!);
    }
    return this.style.turnLastMove ? this.tryAllTurns() : this.tryPreMoveTurns();
  }

  /** As found, then with the last move in front turned the other way. */
  private tryPreMoveTurns(): number {
    const outcome = this.outcomeOf(this.searchTurned(false, false));
    return outcome === GO_ON && this.preMoveLength > 0 ? this.outcomeOf(this.searchTurned(false, true)) : outcome;
  }

  private outcomeOf(excess: number): number {
    if (excess === 0) return this.probes >= this.probeMin ? STOP : GO_ON;
    return excess > 1 ? LEAVE_FACE : GO_ON;
  }

  /**
   * As found, with the last move of the first phase turned the other way, with the last one in front turned too, and with
   * that alone. Neighbours in this round are one half turn apart, so a bound that is far too high rules them out as well.
   */
  private tryAllTurns(): number {
    // A first phase that ended early may end on a half turn, which is the same the other way.
    const turnsMove = this.depth1 > 0 && this.moves[this.depth1 - 1]! % 3 !== 1;
    const rounds = (turnsMove ? 2 : 1) * (this.preMoveLength > 0 ? 2 : 1);
    let untried = (1 << rounds) - 1;
    for (let round = 0; untried >> round; round++) {
      if (!((untried >> round) & 1)) continue;
      const excess = turnsMove
        ? this.searchTurned(round === 1 || round === 2, round >= 2)
        : this.searchTurned(false, round === 1);
      if (excess === 0) return STOP;
      if (excess > 2) break;
      if (excess === 2) untried &= 1 << (round + 2);
    }
    return LEAVE_FACE;
  }

  /** Searches the second phase with the last move of the first, the last one in front, or both turned the other way. */
  private searchTurned(turnMove: boolean, turnPreMove: boolean): number {
    let cube = this.path[this.depth1]!;
    const [step, preStep] = [this.depth1 - 1, this.preMoveLength - 1];
    if (turnPreMove) {
      const move = this.preMoves[preStep]!;
      multiply(moveCube[halfTurnOf(move)]!, cube, this.preMoveTurned);
      cube = this.preMoveTurned;
      this.preMoves[preStep] = otherWay(move);
    }
    if (turnMove) {
      const move = this.moves[step]!;
      multiply(cube, moveCube[halfTurnOf(move)]!, this.moveTurned);
      cube = this.moveTurned;
      this.moves[step] = otherWay(move);
    }
    const excess = this.searchPhase2From(cube);
    if (turnPreMove) this.preMoves[preStep] = otherWay(this.preMoves[preStep]!);
    if (turnMove) this.moves[step] = otherWay(this.moves[step]!);
    return excess;
  }

  /** 0 when a solution was found, else by how much the second phase is too long, at least 1. */
  private searchPhase2From(cube: CubieCube): number {
    const longest = Math.min(MAX_PHASE2, this.bound - this.length1 - 1);
    const corners = ESym2CSym(EPermR2S[cube.getCPerm()]!);
    const slice = cube.getMPerm();
    const edges = EPermR2S[cube.getEPerm()]!;
    const bound = Math.max(edgeCornerBound(edges, corners), cornerSliceBound(corners, slice));
    if (bound > longest) return bound - longest;

    let found = false;
    for (let depth = longest; depth >= bound; depth--) {
      const left = this.searchPhase2(edges, corners, slice, depth, this.depth1, 10);
      if (left < 0) break;
      depth -= left;
      found = true;
      const solution: number[] = [];
      for (let i = 0; i < this.depth1 + depth; i++) append(solution, this.moves[i]!);
      for (let i = this.preMoveLength - 1; i >= 0; i--) append(solution, this.preMoves[i]!);
      this.bound = solution.length;
      const names = urfMove[this.version]!;
      this.solution = solution.map((move) => names[move]!);
      if (this.version >= 3) this.solution.reverse();
    }
    return found ? 0 : 1;
  }

  /**
   * Answers how many of the `left` moves were not needed, or below 0 when there is no solution: −2 when other powers of the
   * caller's face cannot help either, less when no move of the caller can.
   */
  private searchPhase2(
    edges: number,
    corners: number,
    slice: number,
    left: number,
    step: number,
    last: number,
  ): number {
    if (this.firstFilter && this.depth1 === 0 && step === 1 && (this.firstFilter >> phase2Moves[last]!) & 1) return -1;
    if (edges < 16 && corners < 16 && slice === 0 && this.mayEndWith(last)) return left;
    const skipped = ckmv2bit[last]!;
    for (let move = 0; move < 10; move++) {
      if ((skipped >> move) & 1) continue;
      const nextSlice = MPermMove[slice * 10 + move]!;
      let next = CPermMove[(corners >> 4) * 10 + SymMoveUD[(corners & 15) * 10 + move]!]!;
      const nextCorners = (next & ~15) | SymMult[((next & 15) << 4) | (corners & 15)]!;
      next = EPermMove[(edges >> 4) * 10 + SymMoveUD[(edges & 15) * 10 + move]!]!;
      const nextEdges = (next & ~15) | SymMult[((next & 15) << 4) | (edges & 15)]!;

      const inverse = edgeCornerBound(inverseEdges(nextEdges), inverseCorners(nextCorners));
      if (inverse > left + 1) return left + 1 - inverse;
      if (inverse >= left) {
        if (inverse > left) move += powersLeft[move]!;
        continue;
      }
      const bound = Math.max(cornerSliceBound(nextCorners, nextSlice), edgeCornerBound(nextEdges, nextCorners));
      if (bound >= left) {
        if (bound > left) move += powersLeft[move]!;
        continue;
      }
      const outcome = this.searchPhase2(nextEdges, nextCorners, nextSlice, left - 1, step + 1, move);
      if (outcome >= 0) {
        this.moves[step] = phase2Moves[move]!;
        return outcome;
      }
      if (outcome < -2) break;
      if (outcome === -2) move += powersLeft[move]!;
    }
    return -1;
  }

  private mayEndWith(last: number): boolean {
    if (this.lastFilter === 0 || this.preMoveLength > 0) return true;
    const move = last < 10 ? phase2Moves[last]! : this.depth1 > 0 ? this.moves[this.depth1 - 1]! : NONE;
    return move === NONE || !((this.lastFilter >> move) & 1);
  }
}
