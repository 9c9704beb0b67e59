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
const longerLists = new WeakMap<List, WeakRef<List>>();
const sparesOf = new WeakMap<List, unknown[]>();

/** Copying 100,000 solves holds the screen, so it is done while nobody waits. Then adding one more takes no time. */
export function prepareToAppend(list: List): void {
  if (sparesOf.has(list)) return;
  const spare = list.concat(undefined);
  spare.pop(); // its place stays free
  sparesOf.set(list, spare);
}

/**
 * Neither list may be changed in place afterwards. Asked once more, it gives the same list: a new solve is added for the
 * screen first, then for the document.
 */
export function appended<Item>(list: readonly Item[], more: readonly Item[]): readonly Item[] {
  const known = longerLists.get(list)?.deref() as readonly Item[] | undefined;
  if (known?.length === list.length + more.length && more.every((item, i) => item === known[list.length + i])) {
    return known;
  }
  const mark = ownMarks.get(list) ?? { length: list.length };
  const spare = sparesOf.get(list) as Item[] | undefined;
  sparesOf.delete(list);
  spare?.push(...more);
  const longer = spare ?? list.concat(more);
  ownMarks.set(list, mark);
  originMarks.set(longer, mark);
  longerLists.set(list, new WeakRef(longer));
  return longer;
}

/** How many first items are known to be the same in both lists; more may be. */
export function knownSharedLength(a: List, b: List): number {
  const marksOfB = [ownMarks.get(b), originMarks.get(b)];
  return [ownMarks.get(a), originMarks.get(a)].find((mark) => mark && marksOfB.includes(mark))?.length ?? 0;
}
