/**
 * The named cases of the last layer.
 *
 * `ep`, `eo`, `cp` and `co` hold a hexadecimal digit for each of the four places on top, as a `PieceMask` does. A case
 * weighs as many states as turns of U before and after make of it, up to a factor common to its table.
 *
 * A picture has the nine top stickers, then the top rows of F, R, B and L. D is the colour of the top, G is grey.
 */

import type { Arrow } from '../pictures/case-pictures.ts';

/** In the template, e marks the edges and the centre of the top. */
// biome-ignore format: one case a line
export const coll_map = [
  { name: 'H-1', cp: 0x3210, co: 0x2121, weight: 2, template: 'FeFeeeBeBLGRDGDRGLDGD' },
  { name: 'H-2', cp: 0x2301, co: 0x1212, weight: 2, template: 'ReLeeeReLBGBDGDFGFDGD' },
  { name: 'H-3', cp: 0x1203, co: 0x1212, weight: 4, template: 'ReBeeeLeBFGRDGDLGFDGD' },
  { name: 'H-4', cp: 0x2013, co: 0x1212, weight: 4, template: 'LeReeeFeFRGLDGDBGBDGD' },
  { name: 'L-1', cp: 0x3021, co: 0x1020, weight: 4, template: 'DeLeeeReDBGRFGBDGFLGD' },
  { name: 'L-2', cp: 0x1203, co: 0x0201, weight: 4, template: 'DeReeeLeDFGBRGFDGLBGD' },
  { name: 'L-3', cp: 0x2301, co: 0x0102, weight: 4, template: 'DeBeeeLeDFGRFGRDGLBGD' },
  { name: 'L-4', cp: 0x3210, co: 0x1020, weight: 4, template: 'DeLeeeFeDRGFLGBDGBRGD' },
  { name: 'L-5', cp: 0x3102, co: 0x1020, weight: 4, template: 'DeLeeeLeDFGBRGBDGRFGD' },
  { name: 'L-6', cp: 0x2013, co: 0x0201, weight: 4, template: 'DeReeeReDBGLBGFDGFLGD' },
  { name: 'Pi-1', cp: 0x3210, co: 0x1122, weight: 4, template: 'LeFeeeReFBGDRGLDGBDGD' },
  { name: 'Pi-2', cp: 0x2301, co: 0x2112, weight: 4, template: 'FeLeeeFeRRGDBGBDGLDGD' },
  { name: 'Pi-3', cp: 0x1203, co: 0x1221, weight: 4, template: 'ReLeeeReLBGDFGBDGFDGD' },
  { name: 'Pi-4', cp: 0x3102, co: 0x1122, weight: 4, template: 'BeFeeeFeBRGDLGLDGRDGD' },
  { name: 'Pi-5', cp: 0x2013, co: 0x1221, weight: 4, template: 'BeLeeeLeFFGDRGBDGRDGD' },
  { name: 'Pi-6', cp: 0x3021, co: 0x1122, weight: 4, template: 'BeReeeLeBFGDLGFDGRDGD' },
  { name: 'S-1', cp: 0x3210, co: 0x2220, weight: 4, template: 'ReBeeeFeDRGFLGDLGDBGD' },
  { name: 'S-2', cp: 0x2301, co: 0x0222, weight: 4, template: 'BeReeeLeDFGRFGDBGDLGD' },
  { name: 'S-3', cp: 0x3021, co: 0x2220, weight: 4, template: 'BeReeeFeDRGFLGDBGDLGD' },
  { name: 'S-4', cp: 0x2013, co: 0x2202, weight: 4, template: 'ReBeeeLeDFGRFGDLGDBGD' },
  { name: 'S-5', cp: 0x3102, co: 0x2220, weight: 4, template: 'FeBeeeLeDFGBRGDLGDRGD' },
  { name: 'S-6', cp: 0x1203, co: 0x2202, weight: 4, template: 'LeReeeFeDRGLBGDBGDFGD' },
  { name: 'T-1', cp: 0x1203, co: 0x1002, weight: 4, template: 'BeLeeeDeDBGRFGDFGRDGL' },
  { name: 'T-2', cp: 0x3102, co: 0x2100, weight: 4, template: 'ReBeeeDeDLGBRGDLGFDGF' },
  { name: 'T-3', cp: 0x2301, co: 0x0210, weight: 4, template: 'BeFeeeDeDBGFLGDRGRDGL' },
  { name: 'T-4', cp: 0x3210, co: 0x2100, weight: 4, template: 'FeFeeeDeDBGBRGDRGLDGL' },
  { name: 'T-5', cp: 0x2013, co: 0x1002, weight: 4, template: 'BeBeeeDeDLGRFGDLGRDGF' },
  { name: 'T-6', cp: 0x3021, co: 0x2100, weight: 4, template: 'FeBeeeDeDRGRFGDLGLDGB' },
  { name: 'U-1', cp: 0x2301, co: 0x0120, weight: 4, template: 'LeLeeeDeDFGBRGBDGDFGR' },
  { name: 'U-2', cp: 0x3210, co: 0x1200, weight: 4, template: 'LeReeeDeDBGBRGFDGDFGL' },
  { name: 'U-3', cp: 0x3021, co: 0x1200, weight: 4, template: 'FeFeeeDeDBGBRGLDGDRGL' },
  { name: 'U-4', cp: 0x2013, co: 0x2001, weight: 4, template: 'BeFeeeDeDFGBRGLDGDLGR' },
  { name: 'U-5', cp: 0x1203, co: 0x2001, weight: 4, template: 'ReFeeeDeDBGRFGLDGDBGL' },
  { name: 'U-6', cp: 0x3102, co: 0x1200, weight: 4, template: 'LeBeeeDeDBGRFGRDGDFGL' },
  { name: 'aS-1', cp: 0x3210, co: 0x1101, weight: 4, template: 'LeFeeeDeRRGFDGLDGBDGB' },
  { name: 'aS-2', cp: 0x2301, co: 0x1110, weight: 4, template: 'ReFeeeDeLRGBDGLDGFDGB' },
  { name: 'aS-3', cp: 0x3021, co: 0x1101, weight: 4, template: 'LeBeeeDeFFGLDGRDGBDGR' },
  { name: 'aS-4', cp: 0x2013, co: 0x1011, weight: 4, template: 'LeFeeeDeBFGRDGLDGBDGR' },
  { name: 'aS-5', cp: 0x1203, co: 0x1011, weight: 4, template: 'FeBeeeDeLFGBDGRDGLDGR' },
  { name: 'aS-6', cp: 0x3102, co: 0x1101, weight: 4, template: 'FeBeeeDeRBGFDGRDGLDGL' },
  { name: 'O-Adj', cp: 0x3021, co: 0x0000, weight: 4, template: 'DeDeeeDeDBGRFGBRGFLGL' },
  { name: 'O-Diag', cp: 0x2301, co: 0x0000, weight: 1, template: 'DeDeeeDeDBGFLGRFGBRGL' },
  { name: 'O-AUF', cp: 0x3210, co: 0x0000, weight: 1, template: 'DeDeeeDeDBGBRGRFGFLGL' },
];

/**
 * One row states its case three ways that have to agree: as digits in `ep` and `cp`, as colours in
 * `sides` and as `arrows`. No flips or twists are kept, because the pieces of these cases already
 * show D on top and only their places differ. The digits and the picture need agree only up to a
 * turn of the whole top. Ua keeps the edge of place 3 and Ra swaps places 0 and 3, which its
 * picture shows as back and left, yet the edge left alone in Ua's picture is the back one.
 */
interface PermutationCase {
  readonly name: string;
  /**
   * The lowest digit belongs to place 0 and the highest to place 3, and each digit names the piece
   * that stands there, so 0x3210 moves nothing. Ua's 0x3102 reads from the right: place 0 holds
   * edge 2, place 1 holds edge 0, place 2 holds edge 1, and edge 3 is at home. Ub's 0x3021 is the
   * same cycle run the other way. Each of the digits 0 to 3 must occur once, or a piece would be
   * doubled and another lost.
   */
  readonly ep: number;
  /**
   * Read like `ep`, with corners numbered on their own. The two must be both even or both odd
   * permutations, since a quarter turn of a face changes the parity of edges and corners together
   * and no turns could reach a mixed pair. T swaps corners 0 and 1 (0x3201) and edges 1 and 3
   * (0x1230), one swap each; Ga has a cycle of three in both, which is even. Changing one number
   * alone can therefore make a case that no scramble reaches.
   */
  readonly cp: number;
  /**
   * The factor here is 4. Sixteen pairs of turns before and after give sixteen different states
   * for most shapes, hence 4, but only eight for Z and E, hence 2, and four for H, Na and Nb,
   * hence 1. The weights add up to 71, and 71 × 4 = 284 is the 288 arrangements of even total
   * parity less the four that are solved but for a turn of the top. A changed or added row should
   * keep that sum.
   */
  readonly weight: number;
  /**
   * Twelve letters, three for each of F, R, B and L in that order, each row read from left to
   * right as one looks at that side. With D on top the front is the B face, so a solved layer
   * would read BBBRRRFFFLLL. In T the first three are BBR: the front right corner shows R in front
   * and, from the next row, F on its right, so it belongs at the back right. The nine top stickers
   * are left out, being D throughout.
   */
  readonly sides: string;
  /**
   * Both numbers index the top stickers, 0 to 8, row by row from the back left to the front right,
   * so corners are even and edges odd. An arrow runs from where a piece stands to where it
   * belongs: in Ua the front edge shows R, hence [7, 5]. A swap is listed once, lower number
   * first, and a cycle of three as three arrows, each starting where the last one ended. The four
   * G cases move six pieces in two cycles and have an empty list.
   */
  readonly arrows: readonly Arrow[];
}

// biome-ignore format: one case a line
export const pll_map: readonly PermutationCase[] = [
  { name: 'H', ep: 0x1032, cp: 0x3210, weight: 1, sides: 'BFBRLRFBFLRL', arrows: [[1, 7], [3, 5]] },
  { name: 'Ua', ep: 0x3102, cp: 0x3210, weight: 4, sides: 'BRBRLRFFFLBL', arrows: [[3, 7], [7, 5], [5, 3]] },
  { name: 'Ub', ep: 0x3021, cp: 0x3210, weight: 4, sides: 'BLBRBRFFFLRL', arrows: [[3, 5], [5, 7], [7, 3]] },
  { name: 'Z', ep: 0x2301, cp: 0x3210, weight: 2, sides: 'LFLBRBRBRFLF', arrows: [[1, 5], [3, 7]] },
  { name: 'Aa', ep: 0x3210, cp: 0x3021, weight: 4, sides: 'LBBRRLBFRFLF', arrows: [[0, 2], [2, 6], [6, 0]] },
  { name: 'Ab', ep: 0x3210, cp: 0x3102, weight: 4, sides: 'RBFLRRFFLBLB', arrows: [[0, 6], [6, 8], [8, 0]] },
  { name: 'E', ep: 0x3210, cp: 0x2301, weight: 2, sides: 'LBRFRBRFLBLF', arrows: [[0, 6], [2, 8]] },
  { name: 'F', ep: 0x3012, cp: 0x3201, weight: 4, sides: 'BFRFRBRBFLLL', arrows: [[1, 7], [2, 8]] },
  { name: 'Ga', ep: 0x2130, cp: 0x3021, weight: 4, sides: 'BRRFLBRBFLFL', arrows: [] },
  { name: 'Gb', ep: 0x1320, cp: 0x3102, weight: 4, sides: 'BFRFBBRLFLRL', arrows: [] },
  { name: 'Gc', ep: 0x3021, cp: 0x3102, weight: 4, sides: 'BFRFLBRRFLBL', arrows: [] },
  { name: 'Gd', ep: 0x3102, cp: 0x3021, weight: 4, sides: 'BLRFFBRBFLRL', arrows: [] },
  { name: 'Ja', ep: 0x3201, cp: 0x3201, weight: 4, sides: 'BBRFFBRRFLLL', arrows: [[1, 5], [2, 8]] },
  { name: 'Jb', ep: 0x3120, cp: 0x3201, weight: 4, sides: 'LBBRLLBRRFFF', arrows: [[2, 8], [5, 7]] },
  { name: 'Na', ep: 0x1230, cp: 0x3012, weight: 1, sides: 'FBBRLLBFFLRR', arrows: [[2, 6], [3, 5]] },
  { name: 'Nb', ep: 0x3012, cp: 0x3012, weight: 1, sides: 'BBFLLRFFBRRL', arrows: [[0, 8], [3, 5]] },
  { name: 'Ra', ep: 0x0213, cp: 0x3201, weight: 4, sides: 'LLBRBLBFRFRF', arrows: [[1, 3], [2, 8]] },
  { name: 'Rb', ep: 0x2310, cp: 0x3201, weight: 4, sides: 'RBFLFRFLLBRB', arrows: [[2, 8], [3, 7]] },
  { name: 'T', ep: 0x1230, cp: 0x3201, weight: 4, sides: 'BBRFLBRFFLRL', arrows: [[2, 8], [3, 5]] },
  { name: 'V', ep: 0x3120, cp: 0x3012, weight: 4, sides: 'BBFLFRFRBRLL', arrows: [[0, 8], [1, 5]] },
  { name: 'Y', ep: 0x3201, cp: 0x3012, weight: 4, sides: 'BBFLRRFLBRFL', arrows: [[0, 8], [1, 3]] },
];

/**
 * The weights count the distinct patterns themselves and add up to 216, which is 27 twists of the
 * corners times 8 flips of the edges; the solved pattern is among them as the first row, so a
 * row's index equals the number in its name. Flips must add up to an even number and twists to a
 * multiple of 3. Twist 1 puts D at the left end of a side's row, as in OCLL-26, and twist 2 at the
 * right end, as in OCLL-27. Every picture has nine D. Its angle is free: C-34 and C-46 share `eo`
 * 0x0101 but show their flipped edges a quarter turn apart.
 */
export const oll_map = [
  { name: 'PLL', eo: 0x0000, co: 0x0000, weight: 1, picture: 'DDDDDDDDDGGGGGGGGGGGG' },
  { name: 'Point-1', eo: 0x1111, co: 0x1212, weight: 2, picture: 'GGGGDGGGGGDGDDDGDGDDD' },
  { name: 'Point-2', eo: 0x1111, co: 0x1122, weight: 4, picture: 'GGGGDGGGGGDGDDGDDDGDD' },
  { name: 'Point-3', eo: 0x1111, co: 0x0222, weight: 4, picture: 'GGGGDGDGGGDDGDDGDDGDG' },
  { name: 'Point-4', eo: 0x1111, co: 0x0111, weight: 4, picture: 'GGGGDGGGDDDGGDGDDGDDG' },
  { name: 'Square-5', eo: 0x0011, co: 0x2022, weight: 4, picture: 'DDGDDGGGGGDDGDDGGGGGD' },
  { name: 'Square-6', eo: 0x0011, co: 0x1011, weight: 4, picture: 'GDDGDDGGGDDGDGGGGGDDG' },
  { name: 'SLBS-7', eo: 0x0011, co: 0x2202, weight: 4, picture: 'GDGDDGDGGGDDGDDGGDGGG' },
  { name: 'SLBS-8', eo: 0x0011, co: 0x0111, weight: 4, picture: 'GDGGDDGGDDDGGGGDGGDDG' },
  { name: 'Fish-9', eo: 0x0011, co: 0x1110, weight: 4, picture: 'GDGDDGGGDDDGGDGDGGDGG' },
  { name: 'Fish-10', eo: 0x0011, co: 0x2220, weight: 4, picture: 'GGDDDGGDGGGDGDGGDDGGD' },
  { name: 'SLBS-11', eo: 0x0011, co: 0x0222, weight: 4, picture: 'GDDDDGGGGGDDGDGGGDGGD' },
  { name: 'SLBS-12', eo: 0x0011, co: 0x1101, weight: 4, picture: 'DDGGDDGGGDDGDGGDGGGDG' },
  { name: 'Knight-13', eo: 0x0101, co: 0x2022, weight: 4, picture: 'GGGDDDDGGGDDGGDGDDGGG' },
  { name: 'Knight-14', eo: 0x0101, co: 0x0111, weight: 4, picture: 'GGGDDDGGDDDGGGGDDGDGG' },
  { name: 'Knight-15', eo: 0x0101, co: 0x0222, weight: 4, picture: 'DGGDDDGGGGDDGGDGDGGGD' },
  { name: 'Knight-16', eo: 0x0101, co: 0x1011, weight: 4, picture: 'GGDDDDGGGDDGDGGGDGDGG' },
  { name: 'Point-17', eo: 0x1111, co: 0x0102, weight: 4, picture: 'DGGGDGGGDDDGGDDGDGGDG' },
  { name: 'Point-18', eo: 0x1111, co: 0x0012, weight: 4, picture: 'DGDGDGGGGDDDGDGGDGGDG' },
  { name: 'Point-19', eo: 0x1111, co: 0x0021, weight: 4, picture: 'DGDGDGGGGGDGDDGGDGGDD' },
  { name: 'CO-20', eo: 0x1111, co: 0x0000, weight: 1, picture: 'DGDGDGDGDGDGGDGGDGGDG' },
  { name: 'OCLL-21', eo: 0x0000, co: 0x1212, weight: 2, picture: 'GDGDDDGDGDGDGGGDGDGGG' },
  { name: 'OCLL-22', eo: 0x0000, co: 0x1122, weight: 4, picture: 'GDGDDDGDGGGDGGGDGGDGD' },
  { name: 'OCLL-23', eo: 0x0000, co: 0x0012, weight: 4, picture: 'GDGDDDDDDGGGGGGDGDGGG' },
  { name: 'OCLL-24', eo: 0x0000, co: 0x0021, weight: 4, picture: 'GDDDDDGDDDGGGGGGGDGGG' },
  { name: 'OCLL-25', eo: 0x0000, co: 0x0102, weight: 4, picture: 'GDDDDDDDGGGDGGGGGGDGG' },
  { name: 'OCLL-26', eo: 0x0000, co: 0x0111, weight: 4, picture: 'GDDDDDGDGDGGDGGGGGDGG' },
  { name: 'OCLL-27', eo: 0x0000, co: 0x0222, weight: 4, picture: 'GDGDDDDDGGGDGGDGGDGGG' },
  { name: 'CO-28', eo: 0x0011, co: 0x0000, weight: 4, picture: 'DDDDDGDGDGDGGDGGGGGGG' },
  { name: 'Awkward-29', eo: 0x0011, co: 0x0210, weight: 4, picture: 'GDDDDGGGDDDGGDGGGDGGG' },
  { name: 'Awkward-30', eo: 0x0011, co: 0x2100, weight: 4, picture: 'GDGDDGDGDGDGGDDGGGDGG' },
  { name: 'P-31', eo: 0x0011, co: 0x0021, weight: 4, picture: 'GDDGDDGGDDDGGGGGGDGDG' },
  { name: 'P-32', eo: 0x0011, co: 0x1002, weight: 4, picture: 'DDGDDGDGGGDDGDGDGGGGG' },
  { name: 'T-33', eo: 0x0101, co: 0x0021, weight: 4, picture: 'GGDDDDGGDDDGGGGGDDGGG' },
  { name: 'C-34', eo: 0x0101, co: 0x0210, weight: 4, picture: 'GGGDDDDGDGDGGGDGDGDGG' },
  { name: 'Fish-35', eo: 0x0011, co: 0x1020, weight: 4, picture: 'DGGGDDGDDDGGGGDGDGGDG' },
  { name: 'W-36', eo: 0x0011, co: 0x0102, weight: 4, picture: 'DDGGDDGGDGDGGGGDGGGDD' },
  { name: 'Fish-37', eo: 0x0011, co: 0x2010, weight: 4, picture: 'DDGDDGGGDDDGGDDGGGGGG' },
  { name: 'W-38', eo: 0x0011, co: 0x0201, weight: 4, picture: 'GDDDDGDGGGDGDDGGGDGGG' },
  { name: 'BLBS-39', eo: 0x0101, co: 0x1020, weight: 4, picture: 'GGDDDDDGGGDGDGGGDDGGG' },
  { name: 'BLBS-40', eo: 0x0101, co: 0x0102, weight: 4, picture: 'DGGDDDGGDGDGGGGDDGGGD' },
  { name: 'Awkward-41', eo: 0x0011, co: 0x1200, weight: 4, picture: 'GDGDDGDGDGDGGDGDGDGGG' },
  { name: 'Awkward-42', eo: 0x0011, co: 0x0120, weight: 4, picture: 'DGDDDGGDGDGDGDGGDGGGG' },
  { name: 'P-43', eo: 0x0011, co: 0x0012, weight: 4, picture: 'GDDGDDGGDGDGGGGGGGDDD' },
  { name: 'P-44', eo: 0x0011, co: 0x2001, weight: 4, picture: 'DDGDDGDGGGDGDDDGGGGGG' },
  { name: 'T-45', eo: 0x0101, co: 0x0012, weight: 4, picture: 'GGDDDDGGDGDGGGGGDGDGD' },
  { name: 'C-46', eo: 0x0101, co: 0x0120, weight: 4, picture: 'DDGGDGDDGGGGDDDGGGGDG' },
  { name: 'L-47', eo: 0x0011, co: 0x1221, weight: 4, picture: 'GDGGDDGGGDDGDGDGGDGDG' },
  { name: 'L-48', eo: 0x0011, co: 0x1122, weight: 4, picture: 'GDGDDGGGGGDDGDGDGGDGD' },
  { name: 'L-49', eo: 0x0011, co: 0x2112, weight: 4, picture: 'GDGGDDGGGGDDGGGDGGDDD' },
  { name: 'L-50', eo: 0x0011, co: 0x2211, weight: 4, picture: 'GGGGDDGDGGGDGGGDDGDDD' },
  { name: 'I-51', eo: 0x0101, co: 0x1221, weight: 4, picture: 'GGGDDDGGGDDGDGDGDDGGG' },
  { name: 'I-52', eo: 0x0101, co: 0x1122, weight: 4, picture: 'GDGGDGGDGDGGDDDGGDGDG' },
  { name: 'L-53', eo: 0x0011, co: 0x2121, weight: 4, picture: 'GDGGDDGGGDDDGGGDGDGDG' },
  { name: 'L-54', eo: 0x0011, co: 0x1212, weight: 4, picture: 'GDGDDGGGGDDDGDGDGDGGG' },
  { name: 'I-55', eo: 0x0101, co: 0x2121, weight: 2, picture: 'GGGDDDGGGDDDGGGDDDGGG' },
  { name: 'I-56', eo: 0x0101, co: 0x1212, weight: 2, picture: 'GGGDDDGGGGDGDGDGDGDGD' },
  { name: 'CO-57', eo: 0x0101, co: 0x0000, weight: 2, picture: 'DGDDDDDGDGDGGGGGDGGGG' },
];
