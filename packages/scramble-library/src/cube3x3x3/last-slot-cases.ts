/** The cases of the last slot, the one at front right. */

/** Where the slot's two pieces stand. A case weighs as many placements as turns of U make of it. */
export interface PairCase {
  readonly name: string;
  /**
   * 4 while at least one of the pieces is on top, 1 when both are in the slot, where turns of U
   * leave them alone.
   */
  readonly weight: number;
  /**
   * A place in the edge masks: 0 to 3 on top, 8 in the slot. `pairState` writes the slot's edge at
   * this digit.
   */
  readonly edgeAt: number;
  /**
   * 0 or 1. The picture combines it with the sticker's number by XOR, so 1 swaps the edge's two
   * colours.
   */
  readonly flip: number;
  readonly cornerAt: number;
  /**
   * 0 to 2, added to the sticker's number modulo 3 in the picture: a twist of 2 puts B, U and R on
   * the corner's three stickers in turn.
   */
  readonly twist: number;
}

/**
 * Digit places in the edge masks, and also the keys of `edgeStickers` in the picture code. An edge
 * place without an entry there would make `getF2LImage` throw.
 */
const [UR, UF, UL, UB, FR] = [0, 1, 2, 3, 8] as const;
/**
 * The same for corners, with `cornerStickers` as the table of keys.
 */
const [URF, DFR] = [0, 4] as const;

/**
 * A corner on top is held at URF while the edge goes round it; the scrambler's closing turn of U
 * supplies the other three sides. The 36 rows of weight 4 and 6 of weight 1 add up to 150, which
 * is 15 ways to place the corner times 10 for the edge.
 */
export const f2l_map: readonly PairCase[] = [
  { name: 'Easy-01', weight: 4, edgeAt: UR, flip: 0, cornerAt: URF, twist: 2 },
  { name: 'Easy-02', weight: 4, edgeAt: UF, flip: 1, cornerAt: URF, twist: 1 },
  { name: 'Easy-03', weight: 4, edgeAt: UL, flip: 1, cornerAt: URF, twist: 2 },
  { name: 'Easy-04', weight: 4, edgeAt: UB, flip: 0, cornerAt: URF, twist: 1 },
  { name: 'RE-05', weight: 4, edgeAt: UB, flip: 0, cornerAt: URF, twist: 2 },
  { name: 'RE-06', weight: 4, edgeAt: UL, flip: 1, cornerAt: URF, twist: 1 },
  { name: 'RE-07', weight: 4, edgeAt: UL, flip: 0, cornerAt: URF, twist: 2 },
  { name: 'RE-08', weight: 4, edgeAt: UB, flip: 1, cornerAt: URF, twist: 1 },
  { name: 'REFC-09', weight: 4, edgeAt: UB, flip: 1, cornerAt: URF, twist: 2 },
  { name: 'REFC-10', weight: 4, edgeAt: UL, flip: 0, cornerAt: URF, twist: 1 },
  { name: 'REFC-11', weight: 4, edgeAt: UR, flip: 1, cornerAt: URF, twist: 2 },
  { name: 'REFC-12', weight: 4, edgeAt: UF, flip: 0, cornerAt: URF, twist: 1 },
  { name: 'REFC-13', weight: 4, edgeAt: UF, flip: 1, cornerAt: URF, twist: 2 },
  { name: 'REFC-14', weight: 4, edgeAt: UR, flip: 0, cornerAt: URF, twist: 1 },
  { name: 'SPGO-15', weight: 4, edgeAt: UF, flip: 0, cornerAt: URF, twist: 2 },
  { name: 'SPGO-16', weight: 4, edgeAt: UR, flip: 1, cornerAt: URF, twist: 1 },
  { name: 'SPGO-17', weight: 4, edgeAt: UR, flip: 0, cornerAt: URF, twist: 0 },
  { name: 'SPGO-18', weight: 4, edgeAt: UF, flip: 1, cornerAt: URF, twist: 0 },
  { name: 'PMS-19', weight: 4, edgeAt: UB, flip: 0, cornerAt: URF, twist: 0 },
  { name: 'PMS-20', weight: 4, edgeAt: UL, flip: 1, cornerAt: URF, twist: 0 },
  { name: 'PMS-21', weight: 4, edgeAt: UL, flip: 0, cornerAt: URF, twist: 0 },
  { name: 'PMS-22', weight: 4, edgeAt: UB, flip: 1, cornerAt: URF, twist: 0 },
  { name: 'Weird-23', weight: 4, edgeAt: UF, flip: 0, cornerAt: URF, twist: 0 },
  { name: 'Weird-24', weight: 4, edgeAt: UR, flip: 1, cornerAt: URF, twist: 0 },
  { name: 'CPEU-25', weight: 4, edgeAt: UR, flip: 0, cornerAt: DFR, twist: 0 },
  { name: 'CPEU-26', weight: 4, edgeAt: UF, flip: 1, cornerAt: DFR, twist: 0 },
  { name: 'CPEU-27', weight: 4, edgeAt: UR, flip: 0, cornerAt: DFR, twist: 1 },
  { name: 'CPEU-28', weight: 4, edgeAt: UF, flip: 1, cornerAt: DFR, twist: 2 },
  { name: 'CPEU-29', weight: 4, edgeAt: UF, flip: 1, cornerAt: DFR, twist: 1 },
  { name: 'CPEU-30', weight: 4, edgeAt: UR, flip: 0, cornerAt: DFR, twist: 2 },
  { name: 'EPCU-31', weight: 4, edgeAt: FR, flip: 1, cornerAt: URF, twist: 0 },
  { name: 'EPCU-32', weight: 4, edgeAt: FR, flip: 0, cornerAt: URF, twist: 0 },
  { name: 'EPCU-33', weight: 4, edgeAt: FR, flip: 0, cornerAt: URF, twist: 2 },
  { name: 'EPCU-34', weight: 4, edgeAt: FR, flip: 0, cornerAt: URF, twist: 1 },
  { name: 'EPCU-35', weight: 4, edgeAt: FR, flip: 1, cornerAt: URF, twist: 2 },
  { name: 'EPCU-36', weight: 4, edgeAt: FR, flip: 1, cornerAt: URF, twist: 1 },
  { name: 'ECP-37', weight: 1, edgeAt: FR, flip: 1, cornerAt: DFR, twist: 0 },
  { name: 'ECP-38', weight: 1, edgeAt: FR, flip: 0, cornerAt: DFR, twist: 1 },
  { name: 'ECP-39', weight: 1, edgeAt: FR, flip: 0, cornerAt: DFR, twist: 2 },
  { name: 'ECP-40', weight: 1, edgeAt: FR, flip: 1, cornerAt: DFR, twist: 1 },
  { name: 'ECP-41', weight: 1, edgeAt: FR, flip: 1, cornerAt: DFR, twist: 2 },
  { name: 'Solved-42', weight: 1, edgeAt: FR, flip: 0, cornerAt: DFR, twist: 0 },
];

/**
 * The EOLS scrambler sets every flip to 0, so a row with a flipped edge would lose its flip there.
 * The 21 rows left keep their names, so the number in a name is no index: Easy-04 stands second.
 */
export const eols_map = f2l_map.filter(({ flip }) => flip === 0);

/** The pair stands ready to go in. A hexadecimal digit for each place on top, as in a `PieceMask`. */
export interface InsertionCase {
  readonly name: string;
  readonly weight: number;
  /**
   * Twists at places 0, 2 and 3. Place 1 must stay zero, because the scramblers add this code to a
   * mask that already holds the pair's corner twist there. The corner at place 4 is left free and
   * completes the sum, so any three twists are possible.
   */
  readonly co: number;
  /**
   * Flips at places 0, 2 and 3, zero at place 1, where the pair's edge stands.
   */
  readonly eo: number;
}

/**
 * The order is the code: name i has the twist i / 9 rounded down at UBR, the next base-3 digit at
 * ULB and the last at URF. Gun-Far is number 12, or 110 in base 3, which gives `co` 0x1100. Moving
 * a name would attach it to another case.
 */
const twistNames = [
  'Oriented Rectangle-1 Rectangle-2 Tank-1 Bowtie-1 Bowtie-3 Tank-2 Bowtie-2 Bowtie-4',
  'Snake-1 Adjacent-1 Adjacent-2 Gun-Far Sune-1 Pi-Near Gun-Back Pi-Front H-Side',
  'Snake-2 Adjacent-3 Adjacent-4 Gun-Sides H-Front Pi-Back Gun-Near Pi-Far Sune-2',
].flatMap((row) => row.split(' '));

/** All twists of UBR, ULB and URF. */
export const wvls_map: readonly InsertionCase[] = twistNames.map((name, i) => ({
  name,
  weight: 1,
  co: (Math.floor(i / 9) << 12) | ((Math.floor(i / 3) % 3) << 8) | (i % 3),
  eo: 0,
}));

/** The same with all flips of UB, UL and UR, named by where a U' takes the flipped edges. */
export const vls_map: readonly InsertionCase[] = [
  'WVLS',
  'UB',
  'UF',
  'UF UB',
  'UL',
  'UB UL',
  'UF UL',
  'No Edge',
].flatMap((group, flips) =>
  wvls_map.map(({ co }, i) => ({
    name: `${group}-${i + 1}`,
    weight: 1,
    co,
    eo: (flips & 1) | ((flips & 2) << 7) | ((flips & 4) << 10),
  })),
);
