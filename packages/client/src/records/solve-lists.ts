/**
 * The solves of one event in one session: checked, sorted by time, without an id twice.
 *
 * A list that has passed its check is remembered, so that adding a solve to 100,000 others checks one solve. The
 * functions here keep that knowledge when they derive a list from a clean one; a list built in any other way is checked
 * as a whole.
 *
 * The solves are frozen. The lists are read-only by their type alone: frozen, they take several times as long to read.
 */
import type { TimerEventId } from '../catalogue/timer-events.ts';
import { appended } from './appended-lists.ts';
import { validateSolveRecord } from './solve-checks.ts';
import type { SolveList, SolveRecord } from './timer-records.ts';

interface CleanList {
  event: TimerEventId;
  /** The ids in the list. The list made of it takes them over; should this one be asked again, it counts anew. */
  ids?: Set<string> | undefined;
}

const cleanLists = new WeakMap<SolveList, CleanList>();

/** Remembers a list as clean: only for lists whose every solve is known to have passed the check. */
export function rememberCleanList(solves: SolveList, event: TimerEventId, ids?: Set<string>): SolveList {
  cleanLists.set(solves, { event, ids });
  return solves;
}

export const isCleanList = (solves: SolveList, event: TimerEventId): boolean => cleanLists.get(solves)?.event === event;

const idsOf = (solves: SolveList): Set<string> => new Set(solves.map(({ id }) => id));

export function holdsId(solves: SolveList, id: string): boolean {
  const list = cleanLists.get(solves);
  if (!list) return solves.some((solve) => solve.id === id);
  list.ids ??= idsOf(solves);
  return list.ids.has(id);
}

export const byTime = (a: SolveRecord, b: SolveRecord): number => a.ts - b.ts;

export function validateSolveList(value: unknown, event: TimerEventId): SolveList | undefined {
  if (!Array.isArray(value)) return undefined;
  if (isCleanList(value, event)) return value;
  const solves: SolveRecord[] = [];
  const ids = new Set<string>();
  let sorted = true;
  for (const item of value) {
    const solve = validateSolveRecord(item, event);
    if (!solve || ids.has(solve.id)) return undefined;
    ids.add(solve.id);
    sorted &&= solves.length === 0 || solves[solves.length - 1]!.ts <= solve.ts;
    solves.push(Object.freeze(solve));
  }
  return rememberCleanList(sorted ? solves : solves.sort(byTime), event, ids);
}

/** Remembers a list made of a clean one, with the ids of both. */
function rememberDerivedList(solves: SolveList, origin: CleanList, change?: (ids: Set<string>) => void) {
  const { ids } = origin;
  origin.ids = undefined;
  if (ids) change?.(ids);
  return rememberCleanList(solves, origin.event, ids);
}

/** Where a solve of that time belongs: behind all solves that are not later. */
export function placeOf(ts: number, solves: readonly Pick<SolveRecord, 'ts'>[]): number {
  let [from, to] = [0, solves.length];
  while (from < to) {
    const middle = (from + to) >> 1;
    if (solves[middle]!.ts <= ts) from = middle + 1;
    else to = middle;
  }
  return from;
}

/** Whether the list has this solve at its time, found without a look at the others. */
export function holdsSolve(solves: SolveList, { id, ts }: SolveRecord): boolean {
  for (let index = placeOf(ts, solves) - 1; solves[index]?.ts === ts; index--) {
    if (solves[index]!.id === id) return true;
  }
  return false;
}

/** The list with the solve in its place. */
export function withSolve(solves: SolveList, solve: SolveRecord): SolveList {
  const list = cleanLists.get(solves);
  const clean = list && !holdsId(solves, solve.id) && validateSolveRecord(solve, list.event);
  if (!clean) return [...solves, solve].sort(byTime);
  const place = placeOf(clean.ts, solves);
  const added: SolveRecord[] = [Object.freeze(clean)];
  const longer =
    place === solves.length ? appended(solves, added) : solves.slice(0, place).concat(added, solves.slice(place));
  return rememberDerivedList(longer, list, (ids) => ids.add(clean.id));
}

export function withoutSolves(solves: SolveList, ids: ReadonlySet<string>): SolveList {
  const list = cleanLists.get(solves);
  const kept = solves.filter(({ id }) => !ids.has(id));
  return list
    ? rememberDerivedList(kept, list, (present) => {
        for (const id of ids) present.delete(id);
      })
    : kept;
}

/** The list with some fields of one solve replaced; a list without that solve comes back as it was. */
export function withPatchedSolve(solves: SolveList, id: string, patch: Partial<SolveRecord>): SolveList {
  const index = solves.findIndex((solve) => solve.id === id);
  const stored = solves[index];
  if (!stored) return solves;
  const solve = { ...stored, ...patch };
  const list = cleanLists.get(solves);
  const clean = list && solve.id === id && solve.ts === stored.ts && validateSolveRecord(solve, list.event);
  if (!clean) return withSolve(withoutSolves(solves, new Set([id])), solve);
  const patched = solves.slice();
  patched[index] = Object.freeze(clean);
  return rememberDerivedList(patched, list);
}

/** Adds a solve unless the list holds its id already. */
export function insertSolveSorted(
  solves: SolveList,
  solve: SolveRecord,
): { solves: SolveList; changed: boolean; solve: SolveRecord } {
  const present = holdsId(solves, solve.id) && solves.find(({ id }) => id === solve.id);
  return present
    ? { solves, changed: false, solve: present }
    : { solves: withSolve(solves, solve), changed: true, solve };
}

/** A room's result: a solve that is already there only takes over the room's penalty. */
export const mergeNetSolve = (solves: SolveList, solve: SolveRecord): SolveList =>
  holdsId(solves, solve.id) ? withPatchedSolve(solves, solve.id, { penalty: solve.penalty }) : withSolve(solves, solve);
