/**
 * Move and distance tables of the two-phase search, over coordinates reduced by symmetry.
 *
 * A twist, a flip or an order of eight pieces is kept as a class and the symmetry that leads there from the class's
 * smallest member: class · 8 + s / 2 for twist and flip, class · 16 + s for orders. That makes the tables 6 to 15 times
 * smaller, so small that building them when first needed takes less than loading them would. Corner orders share the
 * classes of edge orders, but for the symmetry (`ESym2CSym`).
 */
import { getNParity, setNPerm } from '../permutations.ts';
import { CornMult, CubieCube, EdgeMult, moveCube, rankOrder } from './cubie-cube.ts';
import { type CoordinatePair, finishDistances, spreadDistances } from './distances.ts';
import { CornConjugate, EdgeConjugate, phase2Moves, Sym8Move, SymCube, SymMultInv } from './symmetry.ts';

/** How many classes of twists, of flips and of orders there are. */
export const N_TWST_SYM = 324;
export const N_FLIP_SYM = 336;
export const N_PERM_SYM = 2768;

/** Raw value to class and symmetry. */
export const TwstR2S = new Uint16Array(2187);
export const FlipR2S = new Uint16Array(2048);
export const EPermR2S = new Uint16Array(40320);

/** `[class * 18 + move]` */
export const TwstMove = new Uint16Array(N_TWST_SYM * 18);
export const FlipMove = new Uint16Array(N_FLIP_SYM * 18);
/** `[slice * 18 + move]` */
export const SliceMove = new Uint16Array(495 * 18);
/** `[slice * 8 + s / 2]`, seen under an even symmetry. */
export const SliceConj = new Uint16Array(495 * 8);
/** `[flip class * 8 + s / 2]`, the raw flip. */
export const FlipS2RF = new Uint16Array(N_FLIP_SYM * 8);

/** `[class * 10 + phase-2 move]` */
export const EPermMove = new Uint16Array(N_PERM_SYM * 10);
export const CPermMove = new Uint16Array(N_PERM_SYM * 10);
/** The order of the inverse of a class's smallest member, as an edge order. */
export const PermInvEdgeSym = new Uint16Array(N_PERM_SYM);
/** Which slots hold corners 0 to 3 in the smallest member, + 70 when it is odd. */
export const Perm2CombP = new Uint8Array(N_PERM_SYM);
/** `[slice order * 10 + phase-2 move]`, `[slice order * 16 + s]` */
export const MPermMove = new Uint16Array(24 * 10);
export const MPermConj = new Uint16Array(24 * 16);
/** `[combination * 16 + s]` */
export const CCombPConj = new Uint16Array(140 * 16);

/** Moves to solved: `[twist class * 495 + slice]`, `[flip class * 495 + slice]`, `[twist class * 2048 + flip]`. */
export const SliceTwstPrun = new Uint8Array(N_TWST_SYM * 495);
export const SliceFlipPrun = new Uint8Array(N_FLIP_SYM * 495);
export const TwstFlipPrun = new Uint8Array(N_TWST_SYM * 2048);
/** Phase-2 moves to solved: `[corner class * 24 + slice order]`, `[edge class * 140 + corner combination]`. */
export const MCPermPrun = new Uint8Array(N_PERM_SYM * 24);
export const EPermCCombPPrun = new Uint8Array(N_PERM_SYM * 140);

/** Turns the edge form of an order's class and symmetry into the corner form, and back. */
export const ESym2CSym = (order: number) => order ^ ((0x00dddd00 >> ((order & 15) << 1)) & 3);

/** Sorts raw values into classes. Answers each class's smallest member and, as bits, the symmetries that keep it. */
function classify(rawToSym: Uint16Array, symmetries: number, conjugates: (raw: number) => ArrayLike<number>) {
  const smallest: number[] = [];
  const selfSymmetries: number[] = [];
  const seen = new Uint8Array(rawToSym.length);
  for (let raw = 0; raw < rawToSym.length; raw++) {
    if (seen[raw]) continue;
    const images = conjugates(raw);
    let self = 0;
    for (let s = 0; s < symmetries; s++) {
      const image = images[s]!;
      seen[image] = 1;
      rawToSym[image] = smallest.length * symmetries + s;
      if (image === raw) self |= 1 << s;
    }
    smallest.push(raw);
    selfSymmetries.push(self);
  }
  return { smallest, selfSymmetries };
}

interface DistanceTable {
  distances: Uint8Array;
  pair: CoordinatePair;
  /** How far it is filled at first. */
  depth: number;
}

const cube = new CubieCube();
const result = new CubieCube();

function buildPhase1(): DistanceTable[] {
  const twistImages = new Uint16Array(8);
  const twists = classify(TwstR2S, 8, (raw) => {
    cube.setTwst(raw);
    for (let s = 0; s < 8; s++) {
      CornConjugate(cube, s * 2, result);
      twistImages[s] = result.getTwst();
    }
    return twistImages;
  });
  const flipImages = new Uint16Array(8);
  let flipClass = 0;
  const flips = classify(FlipR2S, 8, (raw) => {
    cube.setFlip(raw);
    for (let s = 0; s < 8; s++) {
      EdgeConjugate(cube, s * 2, result);
      flipImages[s] = result.getFlip();
    }
    FlipS2RF.set(flipImages, 8 * flipClass++);
    return flipImages;
  });

  twists.smallest.forEach((raw, row) => {
    cube.setTwst(raw);
    for (let m = 0; m < 18; m++) {
      CornMult(cube, moveCube[m]!, result);
      TwstMove[row * 18 + m] = TwstR2S[result.getTwst()]!;
    }
  });
  flips.smallest.forEach((raw, row) => {
    cube.setFlip(raw);
    for (let m = 0; m < 18; m++) {
      EdgeMult(cube, moveCube[m]!, result);
      FlipMove[row * 18 + m] = FlipR2S[result.getFlip()]!;
    }
  });
  for (let slice = 0; slice < 495; slice++) {
    cube.setSlice(slice);
    for (let m = 0; m < 18; m++) {
      EdgeMult(cube, moveCube[m]!, result);
      SliceMove[slice * 18 + m] = result.getSlice();
    }
    for (let s = 0; s < 8; s++) {
      EdgeConjugate(cube, s * 2, result);
      SliceConj[slice * 8 + s] = result.getSlice();
    }
  }

  // The flip table needs the raw flip after each move and under each symmetry; the search gets by without.
  const rawFlipMove = new Uint16Array(2048 * 18);
  const rawFlipConjugate = new Uint16Array(2048 * 8);
  for (let raw = 0; raw < 2048; raw++) {
    const flip = FlipR2S[raw]!;
    const s = flip & 7;
    for (let m = 0; m < 18; m++) {
      rawFlipMove[raw * 18 + m] = FlipS2RF[FlipMove[(flip >> 3) * 18 + Sym8Move[m * 8 + s]!]! ^ s]!;
    }
    for (let t = 0; t < 8; t++) rawFlipConjugate[raw * 8 + t] = FlipS2RF[flip ^ t]!;
  }

  const twist = { classMove: TwstMove, selfSymmetries: twists.selfSymmetries, moves: 18, symmetryBits: 3 };
  const flip = { classMove: FlipMove, selfSymmetries: flips.selfSymmetries, moves: 18, symmetryBits: 3 };
  const slice = { rawMove: SliceMove, rawConjugate: SliceConj };
  return [
    { distances: SliceTwstPrun, pair: { ...twist, ...slice }, depth: 6 },
    { distances: SliceFlipPrun, pair: { ...flip, ...slice }, depth: 6 },
    {
      distances: TwstFlipPrun,
      pair: { ...twist, rawMove: rawFlipMove, rawConjugate: rawFlipConjugate },
      depth: 6,
    },
  ];
}

function buildPhase2(): DistanceTable[] {
  // Orders of eight are worked on as bare lists of pieces: this is the longest part of the build.
  const order = new Uint8Array(8);
  const changed = new Uint8Array(8);
  const outerEdges = (of: CubieCube) => of.ea.slice(0, 8).map((edge) => edge >> 1);
  const syms = SymCube.map(outerEdges);
  const images = new Uint16Array(16);
  const orders = classify(EPermR2S, 16, (raw) => {
    setNPerm(order, raw, 8);
    for (let s = 0; s < 16; s++) {
      const sym = syms[s]!;
      const inverse = syms[SymMultInv[s]!]!;
      for (let slot = 0; slot < 8; slot++) changed[slot] = inverse[order[sym[slot]!]!]!;
      images[s] = rankOrder(changed);
    }
    return images;
  });

  const edgeMoves = phase2Moves.map((move) => outerEdges(moveCube[move]!));
  const cornerMoves = phase2Moves.map((move) => moveCube[move]!.ca.map((corner) => corner & 7));
  const orderAfter = (move: Uint8Array) => {
    for (let slot = 0; slot < 8; slot++) changed[slot] = order[move[slot]!]!;
    return EPermR2S[rankOrder(changed)]!;
  };
  orders.smallest.forEach((raw, row) => {
    setNPerm(order, raw, 8);
    for (let m = 0; m < 10; m++) {
      const next = orderAfter(edgeMoves[m]!);
      EPermMove[row * 10 + m] = next;
      // U and D turn edges and corners alike.
      const sidesTurn = phase2Moves[m]! % 9 > 2;
      CPermMove[row * 10 + m] = ESym2CSym(sidesTurn ? orderAfter(cornerMoves[m]!) : next);
    }
    for (let slot = 0; slot < 8; slot++) changed[order[slot]!] = slot;
    PermInvEdgeSym[row] = EPermR2S[rankOrder(changed)]!;
    cube.ca.set(order);
    Perm2CombP[row] = cube.getCComb() + 70 * getNParity(raw, 8);
  });

  const middle = new CubieCube();
  for (let order = 0; order < 24; order++) {
    middle.setEPermFull(order);
    phase2Moves.forEach((move, m) => {
      EdgeMult(middle, moveCube[move]!, result);
      MPermMove[order * 10 + m] = result.getMPerm();
    });
    for (let s = 0; s < 16; s++) {
      EdgeConjugate(middle, SymMultInv[s]!, result);
      MPermConj[order * 16 + s] = result.getMPerm();
    }
  }

  const CCombPMove = new Uint16Array(140 * 10);
  for (let row = 0; row < 140; row++) {
    const odd = row >= 70 ? 1 : 0;
    cube.setCComb(row % 70);
    phase2Moves.forEach((move, m) => {
      CornMult(cube, moveCube[move]!, result);
      const quarterTurn = move % 3 === 1 ? 0 : 1;
      CCombPMove[row * 10 + m] = result.getCComb() + 70 * (odd ^ quarterTurn);
    });
    for (let s = 0; s < 16; s++) {
      CornConjugate(cube, SymMultInv[s]!, result);
      CCombPConj[row * 16 + s] = result.getCComb() + 70 * odd;
    }
  }

  const { selfSymmetries } = orders;
  const phase2 = { moves: 10, symmetryBits: 4 };
  return [
    {
      distances: MCPermPrun,
      pair: {
        classMove: CPermMove,
        // The classes are those of edge orders: their own symmetries are named in that form.
        selfSymmetries: selfSymmetries.map((self) => {
          let corners = 0;
          for (let s = 0; s < 16; s++) if ((self >> s) & 1) corners |= 1 << ESym2CSym(s);
          return corners;
        }),
        rawMove: MPermMove,
        rawConjugate: MPermConj,
        ...phase2,
      },
      depth: 9,
    },
    {
      distances: EPermCCombPPrun,
      pair: {
        classMove: EPermMove,
        selfSymmetries,
        rawMove: CCombPMove,
        rawConjugate: CCombPConj,
        ...phase2,
      },
      depth: 9,
    },
  ];
}

let unfinished: DistanceTable[] | undefined;

/**
 * Fills every table above, on the first call; the distances only as far as a quick first solve needs, and for what is
 * farther away they are too low by a few moves at most.
 */
export function initPrunTables(): void {
  if (unfinished) return;
  unfinished = [...buildPhase1(), ...buildPhase2()];
  for (const { distances, pair, depth } of unfinished) spreadDistances(distances, pair, depth);
}

/** Makes all distances exact. */
export function completeTables(): void {
  initPrunTables();
  for (const { distances, pair, depth } of unfinished!.splice(0)) finishDistances(distances, pair, depth);
}
