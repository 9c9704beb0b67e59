/**
 * The solving methods, stage by stage. A goal is a mask: the solved cube with "-" for each sticker that doesn't count.
 * "H" marks the sticker of an edge that tells its orientation; as all are alike, only the orientation counts.
 */
import { SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import type { Language, LocalizedText } from '../../base/localized-text.ts';
import {
  type FaceletToken,
  MOVE_CODES_ALL,
  MOVE_CODES_DR_KEEP,
  MOVE_CODES_EO_KEEP,
  MOVE_CODES_NO_D,
  MOVE_CODES_ROUX_SB,
  MOVE_CODES_RUL,
  type MoveCodeMap,
} from './facelet-moves.ts';

/**
 * `solveStepTable` hands the bits of the goal it reached on to the next stage's search. Compiled
 * solvers are remembered by the stage object itself, so a copy of a stage gets its targets
 * compiled again.
 */
export interface StepStageDef {
  /**
   * Goes into the results and is what `stepStageLabel` looks for, so it must be unique within its
   * method. It may differ from the label: Roux has "Step 1" for FB.
   */
  readonly head: string;
  readonly label: LocalizedText;
  /**
   * The order of the entries is the order in which moves are tried, so it decides which of several
   * equally short solutions is found.
   */
  readonly move: MoveCodeMap;
  /** The longest solution looked for. */
  readonly maxl: number;
  /** Moves of which one may go ahead of the solution. */
  readonly fmov?: readonly FaceletToken[];
  /** Each goal with the bits of what it completes; the first wins a tie. */
  readonly step: ReadonlyMap<string, number>;
}

export interface StepMethod {
  readonly id: string;
  /**
   * In solving order, as each stage starts from the position that the one before it left.
   */
  readonly def: readonly StepStageDef[];
  readonly nameEn: string;
  readonly nameZh: string;
}

/**
 * Each of the twelve edges has one H, on the U or D sticker in the outer layers and on the F or B
 * sticker in the middle one. A flipped edge shows its H on the other side, and the text no longer
 * matches.
 */
export const EO_MASK = '-H-HUH-H-----R-------HFH----H-HDH-H-----L-------HBH---';
/**
 * Opposite faces share a letter, so a U sticker may lie on either U or D. `maskSolver` picks the
 * domino solver by comparing with this text, and that solver looks for the letter U, so the
 * letters can't be swapped for others.
 */
export const DR_MASK = 'UUUUUUUUU---RRR------FFF---UUUUUUUUU---RRR------FFF---';

/** The bits are the slots: FR 1, FL 2, BR 4, BL 8. */
const cfop: readonly StepStageDef[] = [
  {
    head: 'Cross',
    label: { en: 'Cross', zh: '十字' },
    move: MOVE_CODES_ALL,
    maxl: 8,
    step: new Map([['----U--------R--R-----F--F--D-DDD-D-----L--L-----B--B-', 0]]),
  },
  {
    head: 'F2L-1',
    label: { en: 'F2L-1', zh: 'F2L-1' },
    move: MOVE_CODES_NO_D,
    maxl: 10,
    step: new Map([
      ['----U-------RR-RR-----FF-FF-DDDDD-D-----L--L-----B--B-', 1],
      ['----U--------R--R----FF-FF-DD-DDD-D-----LL-LL----B--B-', 2],
      ['----U--------RR-RR----F--F--D-DDD-DD----L--L----BB-BB-', 4],
      ['----U--------R--R-----F--F--D-DDDDD----LL-LL-----BB-BB', 8],
    ]),
  },
  {
    head: 'F2L-2',
    label: { en: 'F2L-2', zh: 'F2L-2' },
    move: MOVE_CODES_NO_D,
    maxl: 10,
    step: new Map([
      ['----U-------RR-RR----FFFFFFDDDDDD-D-----LL-LL----B--B-', 3],
      ['----U-------RRRRRR----FF-FF-DDDDD-DD----L--L----BB-BB-', 5],
      ['----U--------RR-RR---FF-FF-DD-DDD-DD----LL-LL---BB-BB-', 6],
      ['----U-------RR-RR-----FF-FF-DDDDDDD----LL-LL-----BB-BB', 9],
      ['----U--------R--R----FF-FF-DD-DDDDD----LLLLLL----BB-BB', 10],
      ['----U--------RR-RR----F--F--D-DDDDDD---LL-LL----BBBBBB', 12],
    ]),
  },
  {
    head: 'F2L-3',
    label: { en: 'F2L-3', zh: 'F2L-3' },
    move: MOVE_CODES_NO_D,
    maxl: 10,
    step: new Map([
      ['----U-------RRRRRR---FFFFFFDDDDDD-DD----LL-LL---BB-BB-', 7],
      ['----U-------RR-RR----FFFFFFDDDDDDDD----LLLLLL----BB-BB', 11],
      ['----U-------RRRRRR----FF-FF-DDDDDDDD---LL-LL----BBBBBB', 13],
      ['----U--------RR-RR---FF-FF-DD-DDDDDD---LLLLLL---BBBBBB', 14],
    ]),
  },
  {
    head: 'F2L-4',
    label: { en: 'F2L-4', zh: 'F2L-4' },
    move: MOVE_CODES_NO_D,
    maxl: 10,
    step: new Map([['----U-------RRRRRR---FFFFFFDDDDDDDDD---LLLLLL---BBBBBB', 15]]),
  },
];

/**
 * An x keeps the left centre in place and brings another face to the bottom, so the first stage
 * can choose among four blocks beside that centre. The second mask leaves out the U, F, D and B
 * centres, because M and r move them; its moves don't touch the finished left block.
 */
const roux: readonly StepStageDef[] = [
  {
    head: 'Step 1',
    label: { en: 'FB', zh: 'FB' },
    move: MOVE_CODES_ALL,
    maxl: 10,
    fmov: ['x ', 'x2', "x'"],
    step: new Map([['---------------------F--F--D--D--D-----LLLLLL-----B--B', 0]]),
  },
  {
    head: 'Step 2',
    label: { en: 'SB', zh: 'SB' },
    move: MOVE_CODES_ROUX_SB,
    maxl: 16,
    step: new Map([['------------RRRRRR---F-FF-FD-DD-DD-D---LLLLLL---B-BB-B', 1]]),
  },
];

/**
 * The two small blocks lie at the front and the back of the lower left. The longer block contains
 * both, so its bits are 1 + 2 = 3 and it can follow either.
 */
const petrus: readonly StepStageDef[] = [
  {
    head: '2x2x2',
    label: { en: '2×2×2', zh: '2×2×2' },
    move: MOVE_CODES_ALL,
    maxl: 8,
    step: new Map([
      ['---------------------FF-FF-DD-DD--------LL-LL---------', 1],
      ['------------------------------DD-DD----LL-LL-----BB-BB', 2],
    ]),
  },
  {
    head: '2x2x3',
    label: { en: '2×2×3', zh: '2×2×3' },
    move: MOVE_CODES_ALL,
    maxl: 10,
    step: new Map([['---------------------FF-FF-DD-DD-DD----LLLLLL----BB-BB', 3]]),
  },
];

/**
 * After the first stage only R, U and L turn. They flip no edge and leave DF and DB alone, so what
 * EOLine reached holds to the end. The masks keep their H stickers, which makes the block solver
 * follow the flips too. Bit 1 is the right block and bit 2 the left.
 */
const zz: readonly StepStageDef[] = [
  {
    head: 'EOLine',
    label: { en: 'EOLine', zh: 'EOLine' },
    move: MOVE_CODES_ALL,
    maxl: 10,
    step: new Map([['-H-HUH-H-----R-------HFH-F--D-HDH-D-----L-------HBH-B-', 0]]),
  },
  {
    head: 'ZZF2L1',
    label: { en: 'ZZF2L-1', zh: 'ZZF2L-1' },
    move: MOVE_CODES_RUL,
    maxl: 16,
    step: new Map([
      ['-H-HUH-H----RRRRRR---HFF-FF-DDHDD-DD----L-------BBHBB-', 1],
      ['-H-HUH-H-----R-------FFHFF-DD-DDHDD----LLLLLL---HBB-BB', 2],
    ]),
  },
  {
    head: 'ZZF2L2',
    label: { en: 'ZZF2L-2', zh: 'ZZF2L-2' },
    move: MOVE_CODES_RUL,
    maxl: 16,
    step: new Map([['-H-HUH-H----RRRRRR---FFFFFFDDDDDDDDD---LLLLLL---BBBBBB', 3]]),
  },
];

/**
 * The second stage may use all moves, so edges can turn bad on the way as long as they are good
 * again at the end. The method stops at the reduced cube.
 */
const eodr: readonly StepStageDef[] = [
  {
    head: 'EO',
    label: { en: 'EO', zh: 'EO' },
    move: MOVE_CODES_ALL,
    maxl: 7,
    step: new Map([[EO_MASK, 0]]),
  },
  {
    head: 'DR',
    label: { en: 'DR', zh: 'DR' },
    move: MOVE_CODES_ALL,
    maxl: 10,
    step: new Map([[DR_MASK, 1]]),
  },
];

/**
 * Each stage has fewer moves than the last, 18, then 14, then 10, and they can't undo what was
 * reached: quarter turns of F and B go first, then those of R and L. The finish relies on this, as
 * its solver only reads cubes that are already reduced.
 */
const thistle: readonly StepStageDef[] = [
  {
    head: 'EO',
    label: { en: 'EO', zh: 'EO' },
    move: MOVE_CODES_ALL,
    maxl: 8,
    step: new Map([[EO_MASK, 0]]),
  },
  {
    head: 'DR',
    label: { en: 'DR', zh: 'DR' },
    move: MOVE_CODES_EO_KEEP,
    maxl: 12,
    step: new Map([[DR_MASK, 0]]),
  },
  {
    head: 'Finish',
    label: { en: 'Finish', zh: '还原' },
    move: MOVE_CODES_DR_KEEP,
    maxl: 16,
    step: new Map([[SOLVED_FACELETS, 0]]),
  },
];

/**
 * The freeze covers the list alone, not the methods in it. Ids must be unique, since lookups take
 * the first match.
 */
export const STEP_METHODS: readonly StepMethod[] = Object.freeze([
  { id: 'cfop', def: cfop, nameEn: 'CFOP', nameZh: 'CFOP' },
  { id: 'roux', def: roux, nameEn: 'Roux', nameZh: '桥式方法' },
  { id: 'petrus', def: petrus, nameEn: 'Petrus', nameZh: '彼得鲁斯法' },
  { id: 'zz', def: zz, nameEn: 'ZZ', nameZh: 'ZZ' },
  { id: 'eodr', def: eodr, nameEn: 'EODR', nameZh: 'EODR' },
  { id: 'thistle', def: thistle, nameEn: 'Thistle', nameZh: 'Thistle' },
]);

/**
 * Any language but English gets the Chinese name.
 */
export const stepMethodName = ({ nameEn, nameZh }: StepMethod, language: Language): string =>
  language === 'en' ? nameEn : nameZh;

/**
 * An unknown method or stage gives back `head` itself, so there is always something to show: for
 * cfop in Chinese, "Cross" becomes 十字 while "OLL" stays as it is.
 */
export const stepStageLabel = (methodId: string, head: string, language: Language): string =>
  STEP_METHODS.find(({ id }) => id === methodId)?.def.find((stage) => stage.head === head)?.label[language] ?? head;
