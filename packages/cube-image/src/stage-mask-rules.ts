/** The stages that mean something on a cube of any size, as a rule for each face. */

/** Whether the sticker in row r, column c matters. */
type Rule = (r: number, c: number, n: number) => boolean;

/** `sides` holds for each of R, F, L and B that has no rule of its own. */
export interface StageRule {
  U: Rule;
  D: Rule;
  sides: Rule;
  R?: Rule;
  F?: Rule;
  L?: Rule;
  B?: Rule;
}

/**
 * On sizes 1 and 2 each line is an end, so the rules for inner lines match nothing there: `oell`
 * on a 2x2x2 shows no sticker.
 */
const atEnd = (line: number, n: number) => line === 0 || line === n - 1;
const either =
  (a: Rule, b: Rule): Rule =>
  (r, c, n) =>
    a(r, c, n) || b(r, c, n);
const both =
  (a: Rule, b: Rule): Rule =>
  (r, c, n) =>
    a(r, c, n) && b(r, c, n);

const all: Rule = () => true;
const none: Rule = () => false;
/**
 * Row 0 of a side face is the one that touches U.
 */
const top: Rule = (r) => r === 0;
const belowTop: Rule = (r) => r > 0;
const bottom: Rule = (r, _, n) => r === n - 1;
const outerColumns: Rule = (_, c, n) => atEnd(c, n);
const innerColumns: Rule = (_, c, n) => !atEnd(c, n);
const inner: Rule = (r, c, n) => !atEnd(r, n) && !atEnd(c, n);
const corners: Rule = (r, c, n) => atEnd(r, n) && atEnd(c, n);
const noCorners: Rule = (r, c, n) => !corners(r, c, n);
/**
 * On size 3 this is 101 in the first row, and `topEdges` is 010.
 */
const topCorners = both(top, outerColumns);
const topEdges = both(top, innerColumns);
/**
 * Leaves out the top row: 000 010 010 on size 3, the centre and the edge below it.
 */
const crossArm = both(belowTop, innerColumns);
const blockEnds = both(belowTop, outerColumns);

// The open slot is the one at the front right.
const withoutSlotCorner: Rule = (r, c, n) => r !== 0 || c !== n - 1;
/**
 * Column 0 of R and the last column of F meet at the slot, so each face loses that column below
 * the top row: 000 011 011 and 000 110 110 on size 3.
 */
const rightWithoutSlot: Rule = (r, c) => r > 0 && c > 0;
const frontWithoutSlot: Rule = (r, c, n) => r > 0 && c < n - 1;
/**
 * Drops just the bottom corner at the slot and keeps the edge above it: 000 111 011 here and 000
 * 111 110 for F on size 3.
 */
const rightWithoutCorner: Rule = (r, c, n) => r > 0 && (r < n - 1 || c > 0);
const frontWithoutCorner: Rule = (r, c, n) => r > 0 && (r < n - 1 || c < n - 1);

/**
 * stageMask looks a name up here after the table for the cube's size, so an entry there wins over
 * a rule of the same name. In `cmll`, F and B have their own rule to leave out the middle columns,
 * giving 101 101 101 where R and L show 101 111 111.
 */
export const STAGE_MASK_RULES: Readonly<Record<string, StageRule>> = Object.freeze({
  fl: { U: inner, D: all, sides: either(bottom, inner) },
  f2l: { U: none, D: all, sides: belowTop },
  af2l: { U: none, D: withoutSlotCorner, sides: belowTop, R: rightWithoutSlot, F: frontWithoutSlot },
  ll: { U: all, D: none, sides: top },
  cll: { U: either(inner, corners), D: none, sides: topCorners },
  ell: { U: noCorners, D: none, sides: topEdges },
  oll: { U: all, D: none, sides: none },
  ocll: { U: either(inner, corners), D: none, sides: none },
  oell: { U: noCorners, D: none, sides: none },
  coll: { U: all, D: none, sides: topCorners },
  ocell: { U: all, D: none, sides: topEdges },
  wv: { U: all, D: all, sides: belowTop },
  vh: { U: noCorners, D: all, sides: belowTop },
  els: { U: noCorners, D: withoutSlotCorner, sides: belowTop, R: rightWithoutCorner, F: frontWithoutCorner },
  cls: { U: all, D: all, sides: belowTop },
  cmll: { U: corners, D: all, sides: either(belowTop, outerColumns), F: outerColumns, B: outerColumns },
  cross: { U: none, D: noCorners, sides: crossArm },
  f2b: { U: none, D: outerColumns, sides: belowTop, F: blockEnds, B: blockEnds },
  line: { U: none, D: innerColumns, sides: none, F: crossArm, B: crossArm },
});
