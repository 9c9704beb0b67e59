/** The OLL and PLL cases as they are offered for choosing: in their groups, by their short names. */
import { OLL_CASES, PLL_CASES } from '../../puzzles/training/oll-pll-cases.ts';
import type { TrainerCase } from '../../puzzles/training/trainer-case.ts';
import type { DrillRequest } from '../drill-scramble.ts';

export type CaseKind = DrillRequest['type'];

export const casesOfKind: Readonly<Record<CaseKind, readonly TrainerCase[]>> = { oll: OLL_CASES, pll: PLL_CASES };

export const shortCaseName = ({ id }: TrainerCase): string => id.replace(/^OLL /, '');

export const fullCaseName = ({ id, name = id }: TrainerCase): string => (name === id ? id : `${id} — ${name}`);

/** The groups that hold a match, in the order in which the whole list first names them. PLL is one untitled group. */
export function caseGroups(kind: CaseKind, search = ''): { title: string; cases: TrainerCase[] }[] {
  const wanted = search.trim().toLowerCase();
  const all = casesOfKind[kind];
  const matches = all.filter(({ id, name = '' }) => [id, name].some((text) => text.toLowerCase().includes(wanted)));
  return [...new Set(all.map(({ group }) => group))]
    .map((title) => ({ title: title ?? '', cases: matches.filter(({ group }) => group === title) }))
    .filter(({ cases }) => cases.length > 0);
}

/** No case and every case are both stored as no subset. Ids that name no case are kept, but stand in for none. */
export function subsetToStore(kind: CaseKind, selection: ReadonlySet<string>): string[] | undefined {
  const isWhole = casesOfKind[kind].every(({ id }) => selection.has(id));
  return selection.size === 0 || isWhole ? undefined : [...selection];
}
