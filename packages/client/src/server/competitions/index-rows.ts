/** The two lists of competitions that the static host keeps, past and upcoming, and how they become one. */
import { asRecord, isText } from '../../base/value-checks.ts';

export interface CompetitionIndexRow {
  readonly id: string;
  readonly name: string;
  /** A code, or a country as the WCA names it. */
  readonly country: string;
  readonly start_date: string;
  /** These two may be anything: no row is refused for them. */
  readonly end_date?: unknown;
  readonly city?: unknown;
}

export class CompetitionIndexContractError extends Error {
  override readonly name = 'CompetitionIndexContractError';
}

export function isCompetitionIndexRow(value: unknown): value is CompetitionIndexRow {
  const { id, name, country, start_date: startDate } = asRecord(value);
  return [id, name, country, startDate].every(isText) && id !== '' && name !== '';
}

export function assertCompetitionIndex(rows: readonly unknown[], label: string): void {
  const seen = new Set<string>();
  for (const row of rows) {
    const { id: stored } = asRecord(row);
    const id = isText(stored) ? stored.trim() : '';
    if (!id) throw new CompetitionIndexContractError(`${label} contains an invalid competition id`);
    if (seen.has(id)) throw new CompetitionIndexContractError(`${label} contains duplicate competition id: ${id}`);
    seen.add(id);
  }
}

/** A competition that is in both lists keeps its place among the past ones, with what the upcoming list says of it. */
export function mergeCompetitionIndexes<Row extends { readonly id: string }>(
  past: readonly Row[],
  upcoming: readonly Row[],
  labels = { past: 'past competition index', upcoming: 'upcoming competition index' },
): Row[] {
  assertCompetitionIndex(past, labels.past);
  assertCompetitionIndex(upcoming, labels.upcoming);
  return [...new Map([...past, ...upcoming].map((row) => [row.id, row])).values()];
}
