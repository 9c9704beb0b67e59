/**
 * Move and distance tables of the two-phase search, over coordinates reduced by symmetry.
 *
 * A twist, a flip or an order of eight pieces is kept as a class and the symmetry that leads there from the class's
 * smallest member: class · 8 + s / 2 for twist and flip, class · 16 + s for orders. That makes the tables 6 to 15 times
 * smaller, so small that building them when first needed takes less than loading them would. Corner orders share the
 * classes of edge orders, but for the symmetry (`cornerSym`).
 */
import { getNParity, setNPerm } from '../permutations.ts';
import { CubieCube, moveCube, multiplyCorners, multiplyEdges, rankOrder } from './cubie-cube.ts';
import { type CoordinatePair, finishDistances, spreadDistances } from './distances.ts';
import { conjugateCorners, conjugateEdges, phase2Moves, sym8Move, symCube, symQuotient } from './symmetry.ts';

export const TWIST_CLASSES = 324;
export const FLIP_CLASSES = 336;
export const ORDER_CLASSES = 2768;

/** Raw value to class and symmetry. */
export const twistSym = new Uint16Array(2187);
export const flipSym = new Uint16Array(2048);
export const edgeOrderSym = new Uint16Array(40320);

/** `[class * 18 + move]` */
export const twistMove = new Uint16Array(TWIST_CLASSES * 18);
export const flipMove = new Uint16Array(FLIP_CLASSES * 18);
/** `[slice * 18 + move]` */
export const sliceMove = new Uint16Array(495 * 18);
/** `[slice * 8 + s / 2]`, seen under an even symmetry. */
export const sliceConjugate = new Uint16Array(495 * 8);
/** `[flip class * 8 + s / 2]`, the raw flip. */
export const flipConjugate = new Uint16Array(FLIP_CLASSES * 8);

/** `[class * 10 + phase-2 move]` */
export const edgeOrderMove = new Uint16Array(ORDER_CLASSES * 10);
export const cornerOrderMove = new Uint16Array(ORDER_CLASSES * 10);
/** The order of the inverse of a class's smallest member, as an edge order. */
export const inverseOrder = new Uint16Array(ORDER_CLASSES);
/** Which slots hold corners 0 to 3 in the smallest member, + 70 when it is odd. */
export const classCombination = new Uint8Array(ORDER_CLASSES);
/** `[slice order * 10 + phase-2 move]`, `[slice order * 16 + s]` */
export const sliceOrderMove = new Uint16Array(24 * 10);
export const sliceOrderConjugate = new Uint16Array(24 * 16);
/** `[combination * 16 + s]` */
export const combinationConjugate = new Uint16Array(140 * 16);

/** Moves to solved: `[twist class * 495 + slice]`, `[flip class * 495 + slice]`, `[twist class * 2048 + flip]`. */
export const twistSliceDistance = new Uint8Array(TWIST_CLASSES * 495);
export const flipSliceDistance = new Uint8Array(FLIP_CLASSES * 495);
export const twistFlipDistance = new Uint8Array(TWIST_CLASSES * 2048);
/** Phase-2 moves to solved: `[corner class * 24 + slice order]`, `[edge class * 140 + corner combination]`. */
export const cornerSliceDistance = new Uint8Array(ORDER_CLASSES * 24);
export const edgeCornerDistance = new Uint8Array(ORDER_CLASSES * 140);

/** Turns the edge form of an order's class and symmetry into the corner form, and back. */
export const cornerSym = (order: number) => order ^ ((0x00dddd00 >> ((order & 15) << 1)) & 3);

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
  const twists = classify(twistSym, 8, (raw) => {
    cube.setTwist(raw);
    for (let s = 0; s < 8; s++) {
      conjugateCorners(cube, s * 2, result);
      twistImages[s] = result.twist();
    }
    return twistImages;
  });
  const flipImages = new Uint16Array(8);
  let flipClass = 0;
  const flips = classify(flipSym, 8, (raw) => {
    cube.setFlip(raw);
    for (let s = 0; s < 8; s++) {
      conjugateEdges(cube, s * 2, result);
      flipImages[s] = result.flip();
    }
    flipConjugate.set(flipImages, 8 * flipClass++);
    return flipImages;
  });

  twists.smallest.forEach((raw, row) => {
    cube.setTwist(raw);
    for (let m = 0; m < 18; m++) {
      multiplyCorners(cube, moveCube[m]!, result);
      twistMove[row * 18 + m] = twistSym[result.twist()]!;
    }
  });
  flips.smallest.forEach((raw, row) => {
    cube.setFlip(raw);
    for (let m = 0; m < 18; m++) {
      multiplyEdges(cube, moveCube[m]!, result);
      flipMove[row * 18 + m] = flipSym[result.flip()]!;
    }
  });
  for (let slice = 0; slice < 495; slice++) {
    cube.setSlice(slice);
    for (let m = 0; m < 18; m++) {
      multiplyEdges(cube, moveCube[m]!, result);
      sliceMove[slice * 18 + m] = result.slice();
    }
    for (let s = 0; s < 8; s++) {
      conjugateEdges(cube, s * 2, result);
      sliceConjugate[slice * 8 + s] = result.slice();
    }
  }

  // The flip table needs the raw flip after each move and under each symmetry; the search gets by without.
  const rawFlipMove = new Uint16Array(2048 * 18);
  const rawFlipConjugate = new Uint16Array(2048 * 8);
  for (let raw = 0; raw < 2048; raw++) {
    const flip = flipSym[raw]!;
    const s = flip & 7;
    for (let m = 0; m < 18; m++) {
      rawFlipMove[raw * 18 + m] = flipConjugate[flipMove[(flip >> 3) * 18 + sym8Move[m * 8 + s]!]! ^ s]!;
    }
    for (let t = 0; t < 8; t++) rawFlipConjugate[raw * 8 + t] = flipConjugate[flip ^ t]!;
  }

  const twist = { classMove: twistMove, selfSymmetries: twists.selfSymmetries, moves: 18, symmetryBits: 3 };
  const flip = { classMove: flipMove, selfSymmetries: flips.selfSymmetries, moves: 18, symmetryBits: 3 };
  const slice = { rawMove: sliceMove, rawConjugate: sliceConjugate };
  return [
    { distances: twistSliceDistance, pair: { ...twist, ...slice }, depth: 6 },
    { distances: flipSliceDistance, pair: { ...flip, ...slice }, depth: 6 },
    {
      distances: twistFlipDistance,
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
  const syms = symCube.map(outerEdges);
  const images = new Uint16Array(16);
  const orders = classify(edgeOrderSym, 16, (raw) => {
    setNPerm(order, raw, 8);
    for (let s = 0; s < 16; s++) {
      const sym = syms[s]!;
      const inverse = syms[symQuotient[s]!]!;
      for (let slot = 0; slot < 8; slot++) changed[slot] = inverse[order[sym[slot]!]!]!;
      images[s] = rankOrder(changed);
    }
    return images;
  });

  const edgeMoves = phase2Moves.map((move) => outerEdges(moveCube[move]!));
  const cornerMoves = phase2Moves.map((move) => moveCube[move]!.ca.map((corner) => corner & 7));
  const orderAfter = (move: Uint8Array) => {
    for (let slot = 0; slot < 8; slot++) changed[slot] = order[move[slot]!]!;
    return edgeOrderSym[rankOrder(changed)]!;
  };
  orders.smallest.forEach((raw, row) => {
    setNPerm(order, raw, 8);
    for (let m = 0; m < 10; m++) {
      const next = orderAfter(edgeMoves[m]!);
      edgeOrderMove[row * 10 + m] = next;
      // U and D turn edges and corners alike.
      const sidesTurn = phase2Moves[m]! % 9 > 2;
      cornerOrderMove[row * 10 + m] = cornerSym(sidesTurn ? orderAfter(cornerMoves[m]!) : next);
    }
    for (let slot = 0; slot < 8; slot++) changed[order[slot]!] = slot;
    inverseOrder[row] = edgeOrderSym[rankOrder(changed)]!;
    cube.ca.set(order);
    classCombination[row] = cube.cornerCombination() + 70 * getNParity(raw, 8);
  });

  const middle = new CubieCube();
  for (let order = 0; order < 24; order++) {
    middle.setEdgePermutation(order);
    phase2Moves.forEach((move, m) => {
      multiplyEdges(middle, moveCube[move]!, result);
      sliceOrderMove[order * 10 + m] = result.slicePermutation();
    });
    for (let s = 0; s < 16; s++) {
      conjugateEdges(middle, symQuotient[s]!, result);
      sliceOrderConjugate[order * 16 + s] = result.slicePermutation();
    }
  }

  const combinationMove = new Uint16Array(140 * 10);
  for (let row = 0; row < 140; row++) {
    const odd = row >= 70 ? 1 : 0;
    cube.setCornerCombination(row % 70);
    phase2Moves.forEach((move, m) => {
      multiplyCorners(cube, moveCube[move]!, result);
      const quarterTurn = move % 3 === 1 ? 0 : 1;
      combinationMove[row * 10 + m] = result.cornerCombination() + 70 * (odd ^ quarterTurn);
    });
    for (let s = 0; s < 16; s++) {
      conjugateCorners(cube, symQuotient[s]!, result);
      combinationConjugate[row * 16 + s] = result.cornerCombination() + 70 * odd;
    }
  }

  const { selfSymmetries } = orders;
  const phase2 = { moves: 10, symmetryBits: 4 };
  return [
    {
      distances: cornerSliceDistance,
      pair: {
        classMove: cornerOrderMove,
        // The classes are those of edge orders: their own symmetries are named in that form.
        selfSymmetries: selfSymmetries.map((self) => {
          let corners = 0;
          for (let s = 0; s < 16; s++) if ((self >> s) & 1) corners |= 1 << cornerSym(s);
          return corners;
        }),
        rawMove: sliceOrderMove,
        rawConjugate: sliceOrderConjugate,
        ...phase2,
      },
      depth: 9,
    },
    {
      distances: edgeCornerDistance,
      pair: {
        classMove: edgeOrderMove,
        selfSymmetries,
        rawMove: combinationMove,
        rawConjugate: combinationConjugate,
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
export function buildTables(): void {
  if (unfinished) return;
  unfinished = [...buildPhase1(), ...buildPhase2()];
  for (const { distances, pair, depth } of unfinished) spreadDistances(distances, pair, depth);
}

/** Makes all distances exact. */
export function completeTables(): void {
  buildTables();
  for (const { distances, pair, depth } of unfinished!.splice(0)) finishDistances(distances, pair, depth);
}
