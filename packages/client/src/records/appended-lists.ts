/**
 * Lists that were made by adding to the end of another.
 *
 * Whoever looks for what is new in such a list need not walk through 100,000 solves to learn that they are the same.
 * A list is remembered by a mark, so that a new list does not keep all its forerunners alive.
 */
type List = readonly unknown[];

interface Mark {
  readonly length: number;
}

const ownMarks = new WeakMap<List, Mark>();
const originMarks = new WeakMap<List, Mark>();

/** Neither list may be changed in place afterwards. */
export function appended<Item>(list: readonly Item[], more: readonly Item[]): readonly Item[] {
  const mark = ownMarks.get(list) ?? { length: list.length };
  const longer = list.concat(more);
  ownMarks.set(list, mark);
  originMarks.set(longer, mark);
  return longer;
}

/** How many first items are known to be the same in both lists; more may be. */
export function knownSharedLength(a: List, b: List): number {
  const marksOfB = [ownMarks.get(b), originMarks.get(b)];
  return [ownMarks.get(a), originMarks.get(a)].find((mark) => mark && marksOfB.includes(mark))?.length ?? 0;
}
