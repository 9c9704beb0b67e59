/** The scrambles of one competition, as the product's server and the WCA's both list them. */
import { asRecord, isBoolean, isText, isWholeNumberIn } from '../../base/value-checks.ts';
import { normalizeScrambleText } from '../../puzzles/notation/scramble-text.ts';

export interface CompetitionScrambleRow {
  readonly eventId: string;
  readonly roundTypeId: string;
  readonly groupId: string;
  readonly isExtra: boolean;
  readonly scrambleNumber: number;
  readonly scramble: string;
  /**
   * Undefined when the row has none, or when nothing is left of it after normalizing.
   */
  readonly optimalScramble: string | undefined;
}

const isFilled = (value: unknown): value is string => isText(value) && value !== '';
export const isBit = (value: unknown): value is 0 | 1 => value === 0 || value === 1;
/**
 * Accepts both ways of writing a flag, 0 or 1 and false or true; parseExportRow turns either into
 * a boolean.
 */
export const isFlag = (value: unknown): boolean => isBit(value) || isBoolean(value);

/** One bad row discards the whole answer. */
export function parseEvery<Row>(
  list: unknown,
  parse: (row: Record<string, unknown>) => Row | undefined,
): Row[] | undefined {
  // Undefined means an unusable answer, whereas an empty array is a valid one and gives an empty
  // list.
  if (!Array.isArray(list)) return undefined;
  const rows = list.map((row) => parse(asRecord(row)));
  return rows.every((row) => row !== undefined) ? rows : undefined;
}

/**
 * Returns undefined for a row with a missing or unsound field, which makes parseEvery refuse the
 * list.
 */
function parseExportRow(row: Record<string, unknown>): CompetitionScrambleRow | undefined {
  const { event_id: eventId, round_type_id: roundTypeId, group_id: groupId, scramble_num: scrambleNumber } = row;
  const { scramble, is_extra: extra } = row;
  // A missing or null optimal scramble becomes empty text and passes; a number, say, is still
  // refused below.
  const optimal = row.optimal_scramble ?? '';
  if (!isFilled(eventId) || !isFilled(roundTypeId) || !isFilled(groupId) || !isFilled(scramble)) return undefined;
  // Scrambles are counted from 1, so 0 is refused.
  if (!isWholeNumberIn(scrambleNumber, 1) || !isFlag(extra) || !isText(optimal)) return undefined;
  return {
    ...{ eventId, roundTypeId, groupId, isExtra: Boolean(extra), scrambleNumber },
    scramble: normalizeScrambleText(scramble),
    optimalScramble: normalizeScrambleText(optimal) || undefined,
  };
}

export const parseCompetitionScrambleRows = (list: unknown) => parseEvery(list, parseExportRow);
