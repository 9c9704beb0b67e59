/** A scramble without what lists and notes have around it. Between its moves nothing is passed over. */

/** "12.", "(3)", "#3:", "–", "1. 14.23", "Scramble 3:", "3x3:", each with the blank behind it. */
const heading = /^(?:(?:scramble|打乱|\dx\d|\(?[^\p{L}\s(/])[^\p{L}\s(]*\s+)+/iu;
/** "(20f)", a time, or a remark behind "#". */
const ending = /\s(?:\(\d+f?\)|[\d:]+\.\d+|#.*)$/;

export const movesOfNote = (text: string): string =>
  text.trim().replace(heading, '').replace(ending, '').replaceAll(',', ' ');
