/** Which stickers of a solved cube matter at a stage of a solving method. */

import { FACE, type FaceLetter, perFace, perSticker } from './cube-faces.ts';
import { STAGE_MASK_RULES, type StageRule } from './stage-mask-rules.ts';
import { STAGE_MASK_TABLES } from './stage-mask-tables.ts';

/** For each face, whether each of its stickers is shown. */
export type StageMask = ReturnType<typeof perFace<boolean[]>>;

/**
 * Face numbers index this list, so the keys of FACE must stand in the order of their numbers.
 */
const FACE_LETTERS = Object.keys(FACE) as FaceLetter[];

/** Whether "0,2-4" names a row or column. */
function names(list: string, line: number): boolean {
  return list.split(',').some((range) => {
    // A single number is a range of one: "2" gives 2 to 2, "2-4" includes both ends.
    const [first = 0, last = first] = range.split('-').map(Number);
    return first <= line && line <= last;
  });
}

function stageMaskFromRegions(text: string, n: number): StageMask {
  const entries = text.split('; ');
  return perFace((face) => {
    // The first entry that fits is taken, so one for a letter must stand before "*". A face
    // without an entry is hidden completely.
    const entry = entries.find((candidate) => candidate[0] === FACE_LETTERS[face] || candidate[0] === '*') ?? '';
    // The columns must end in a digit, which keeps a comma after a block out of its list.
    const blocks = [...entry.matchAll(/r(\S+) c([\d,-]*\d)/g)];
    return perSticker(n, (r, c) => blocks.some(([, rows = '', columns = '']) => names(rows, r) && names(columns, c)));
  });
}

function stageMaskFromRule(rule: StageRule, n: number): StageMask {
  return perFace((face) => perSticker(n, (r, c) => (rule[FACE_LETTERS[face]!] ?? rule.sides)(r, c, n)));
}

/**
 * Looks in the table for this size first, then among the rules for any size. Own keys alone count,
 * and the error repeats the name as given.
 */
export function stageMask(name: string, n: number): StageMask {
  const key = name === 'cross_full' ? 'cross' : name;
  const table = STAGE_MASK_TABLES[n] ?? {};
  if (Object.hasOwn(table, key)) return stageMaskFromRegions(table[key]!, n);
  if (Object.hasOwn(STAGE_MASK_RULES, key)) return stageMaskFromRule(STAGE_MASK_RULES[key]!, n);
  throw new Error(`invalid masking ${name}`);
}
