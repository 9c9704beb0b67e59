/** The short tags beside the solves of the history, by which it can also be filtered. */

import type { LocalizedText } from '../base/localized-text.ts';
import { compareMbldAttempts, isMbldInvalid } from '../records/results/mbld-results.ts';
import { effectiveTimeMs, type Penalty, type SolveRecord } from '../records/timer-records.ts';
import { rollingColumnSeriesFor } from './rolling-columns.ts';

/**
 * `SOLVE_BADGES` is a full record over this union, so a new id does not compile until it has a
 * tone and a label there.
 */
export type SolveBadgeId = ('pb-single' | 'pb-ao5' | 'pb-ao12' | 'oll-skip' | 'pll-skip') | ('dnf' | 'dns' | 'plus2');

export interface SolveBadge {
  readonly tone: 'gold' | 'muted';
  readonly label: LocalizedText;
}

/**
 * Without a Chinese text the English one serves both languages. Both levels are frozen because the
 * same object is shared by every solve that has the badge.
 */
const badge = (tone: SolveBadge['tone'], en: string, zh = en): SolveBadge =>
  Object.freeze({ tone, label: Object.freeze({ en, zh }) });

/**
 * The order of the keys matters: `SOLVE_BADGE_ORDER` is read from it, so moving an entry moves the
 * badge wherever that order is used.
 */
export const SOLVE_BADGES: Readonly<Record<SolveBadgeId, SolveBadge>> = Object.freeze({
  'pb-single': badge('gold', 'PB'),
  'pb-ao5': badge('gold', 'PB ao5'),
  'pb-ao12': badge('gold', 'PB ao12'),
  'oll-skip': badge('gold', 'OLL skip', '跳O'),
  'pll-skip': badge('gold', 'PLL skip', '跳P'),
  dnf: badge('muted', 'DNF'),
  dns: badge('muted', 'DNS'),
  plus2: badge('muted', '+2'),
});

/** The order in which badges are shown and offered. */
export const SOLVE_BADGE_ORDER = Object.freeze(Object.keys(SOLVE_BADGES) as SolveBadgeId[]);

/**
 * A penalty that is not listed here gives `undefined`, and so no badge.
 */
const penaltyBadges: Readonly<Partial<Record<Penalty, SolveBadgeId>>> = { DNF: 'dnf', DNS: 'dns', '+2': 'plus2' };
/**
 * Shared by all solves without badges, so they get the same array each time; frozen, since a
 * change would show on all of them.
 */
const NO_BADGES: readonly SolveBadgeId[] = Object.freeze([]);

/** Which of a solve's results were better than all before them. */
export interface SolveBests {
  single: boolean;
  ao5: boolean;
  ao12: boolean;
}

/**
 * The badges come out as penalty, skips, then bests, which is not the order of
 * `SOLVE_BADGE_ORDER`. One solve can carry several, such as `plus2 pb-single`.
 */
export function badgesOfSolve(solve: SolveRecord, isBest: SolveBests): readonly SolveBadgeId[] {
  const badges: SolveBadgeId[] = [];
  const penalty = penaltyBadges[solve.penalty];
  if (penalty) badges.push(penalty);
  if (solve.stageSegments?.ollCase === 'OLL skip') badges.push('oll-skip');
  if (solve.stageSegments?.pllCase === 'PLL skip') badges.push('pll-skip');
  if (isBest.single) badges.push('pb-single');
  // Multi-blind attempts get no badge for averages, whatever the flags say.
  if (solve.event !== '333mbld') {
    if (isBest.ao5) badges.push('pb-ao5');
    if (isBest.ao12) badges.push('pb-ao12');
  }
  return badges.length > 0 ? badges : NO_BADGES;
}

/** The places of the solves that were better than all before them. */
export function singleRecordIndexes(solves: readonly SolveRecord[]): Set<number> {
  // One pass from the first solve to the last keeps the best so far, so the list must be oldest
  // first. Times are compared in ms, multi-blind attempts as whole records, hence the two
  // variables.
  const records = new Set<number>();
  let bestMs = Number.POSITIVE_INFINITY;
  let bestAttempt: SolveRecord | undefined;
  solves.forEach((solve, index) => {
    if (solve.event === '333mbld') {
      // A negative comparison means the new attempt is better. With `>= 0` an equal attempt leaves
      // the record with the earlier one.
      if (isMbldInvalid(solve) || (bestAttempt && compareMbldAttempts(solve, bestAttempt) >= 0)) return;
      bestAttempt = solve;
    } else {
      const time = effectiveTimeMs(solve);
      // An equal time is no new record. A DNF at the very start does not get past this line
      // either, as nothing is below the infinite starting value.
      if (time >= bestMs) return;
      bestMs = time;
    }
    records.add(index);
  });
  return records;
}

/** The badges of every solve, by its id. */
export function solveBadges(solves: readonly SolveRecord[]): Map<string, readonly SolveBadgeId[]> {
  // Records and both series run over the same list, so one index fits all three. Passing only a
  // filtered part would make its first valid solve a personal best.
  const singles = singleRecordIndexes(solves);
  const ao5 = rollingColumnSeriesFor(solves, 'ao5');
  const ao12 = rollingColumnSeriesFor(solves, 'ao12');
  const badgesById = new Map<string, readonly SolveBadgeId[]>();
  solves.forEach((solve, index) => {
    // The `!` holds only while a series has one entry for each solve, including those too early
    // for a full window.
    const isBest = { single: singles.has(index), ao5: ao5[index]!.isPb, ao12: ao12[index]!.isPb };
    badgesById.set(solve.id, badgesOfSolve(solve, isBest));
  });
  return badgesById;
}

/**
 * `delete` tells whether the member was there, so it is added only if it was not. The given set
 * stays as it is, and React state sees a new one.
 */
export function toggleSetMember<Member>(members: ReadonlySet<Member>, member: Member): Set<Member> {
  const toggled = new Set(members);
  if (!toggled.delete(member)) toggled.add(member);
  return toggled;
}
