/** The short tags beside the solves of the history, by which it can also be filtered. */
import { effectiveTimeMs, type Penalty, type SolveRecord } from '../timer/timer-records.ts';
import type { LocalizedText } from '../ui/localized-text.ts';
import { compareMbldAttempts, isMbldInvalid } from './mbld-results.ts';
import { rollingColumnSeriesFor } from './rolling-columns.ts';

export type SolveBadgeId = ('pb-single' | 'pb-ao5' | 'pb-ao12' | 'oll-skip' | 'pll-skip') | ('dnf' | 'dns' | 'plus2');

export interface SolveBadge {
  readonly tone: 'gold' | 'muted';
  readonly label: LocalizedText;
}

const badge = (tone: SolveBadge['tone'], en: string, zh = en): SolveBadge =>
  Object.freeze({ tone, label: Object.freeze({ en, zh }) });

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

const penaltyBadges: Readonly<Partial<Record<Penalty, SolveBadgeId>>> = { DNF: 'dnf', DNS: 'dns', '+2': 'plus2' };
const NO_BADGES: readonly SolveBadgeId[] = Object.freeze([]);

/** The badges of every solve, by its id. A personal best is one that was better than all solves before it. */
export function solveBadges(solves: readonly SolveRecord[]): Map<string, readonly SolveBadgeId[]> {
  const ao5 = rollingColumnSeriesFor(solves, 'ao5');
  const ao12 = rollingColumnSeriesFor(solves, 'ao12');
  const badgesById = new Map<string, readonly SolveBadgeId[]>();
  let bestMs = Number.POSITIVE_INFINITY;
  let bestAttempt: SolveRecord | undefined;

  const isBestSingle = (solve: SolveRecord): boolean => {
    if (solve.event === '333mbld') {
      if (isMbldInvalid(solve) || (bestAttempt && compareMbldAttempts(solve, bestAttempt) >= 0)) return false;
      bestAttempt = solve;
      return true;
    }
    const time = effectiveTimeMs(solve);
    if (time >= bestMs) return false;
    bestMs = time;
    return true;
  };

  solves.forEach((solve, index) => {
    const badges: SolveBadgeId[] = [];
    const penalty = penaltyBadges[solve.penalty];
    if (penalty) badges.push(penalty);
    if (solve.stageSegments?.ollCase === 'OLL skip') badges.push('oll-skip');
    if (solve.stageSegments?.pllCase === 'PLL skip') badges.push('pll-skip');
    if (isBestSingle(solve)) badges.push('pb-single');
    if (solve.event !== '333mbld') {
      if (ao5[index]?.isPb) badges.push('pb-ao5');
      if (ao12[index]?.isPb) badges.push('pb-ao12');
    }
    badgesById.set(solve.id, badges.length > 0 ? badges : NO_BADGES);
  });
  return badgesById;
}

export function toggleSetMember<Member>(members: ReadonlySet<Member>, member: Member): Set<Member> {
  const toggled = new Set(members);
  if (!toggled.delete(member)) toggled.add(member);
  return toggled;
}
