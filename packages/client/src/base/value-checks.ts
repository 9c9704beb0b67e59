/** Small questions about values of unknown origin, as every check of stored data asks them. */

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** The value as a record, or an empty one: normalizers then find every field absent. */
export const asRecord = (value: unknown): Record<string, unknown> => (isRecord(value) ? value : {});

export const isBoolean = (value: unknown): value is boolean => typeof value === 'boolean';
export const isText = (value: unknown): value is string => typeof value === 'string';
export const isFiniteNumber = (value: unknown): value is number => Number.isFinite(value);

export const isWholeNumberIn = (value: unknown, min: number, max = Number.MAX_SAFE_INTEGER): value is number =>
  Number.isSafeInteger(value) && (value as number) >= min && (value as number) <= max;

export const clamp = (value: number, min: number, max: number): number => Math.min(max, Math.max(min, value));

export const clampedNumber = (value: unknown, min: number, max: number, fallback: number): number =>
  isFiniteNumber(value) ? clamp(value, min, max) : fallback;

export const oneOf = <Choice>(value: unknown, choices: readonly Choice[], fallback: Choice): Choice =>
  choices.includes(value as Choice) ? (value as Choice) : fallback;

export const booleanOr = (value: unknown, fallback: boolean): boolean => (isBoolean(value) ? value : fallback);

/** The whole numbers of a list that lie in the range, each once, ascending. */
export const distinctSteps = (value: unknown, min: number, max: number): number[] =>
  Array.isArray(value)
    ? [...new Set(value.filter((step) => isWholeNumberIn(step, min, max)))].sort((a, b) => a - b)
    : [];
