/** A line of the reconstruction as the move list shows it, and where a press on it leads. */
import { formatSeconds } from '../../records/results/solve-results.ts';
import type { ReconLine, ReconText, ReferenceComparison, SlotReference } from '../analysis/analysis-results.ts';
import { ABSENT } from '../report/report-formats.ts';
import { gradeForDelta } from '../report/step-rows.ts';

export const formatReconCopy = ({ turns, seconds, tps, scramble, text }: ReconText): string =>
  [`${turns} HTM / ${formatSeconds(seconds * 1000)}s = ${tps?.toFixed(2) ?? ABSENT} TPS`, scramble, '', text].join(
    '\n',
  );

/** Neighbouring lines of one kind. */
export function groupLines(lines: readonly ReconLine[]): ReconLine[][] {
  const groups: ReconLine[][] = [];
  for (const line of lines) {
    if (groups.at(-1)?.[0]?.kind === line.kind) groups.at(-1)!.push(line);
    else groups.push([line]);
  }
  return groups;
}

/** A line stays "now" until the move after its last. */
export function lineState({ fromIdx, toIdx }: ReconLine, position = 0): 'done' | 'now' | 'future' | undefined {
  if (position === 0) return undefined;
  if (position > toIdx + 1) return 'done';
  return position > fromIdx ? 'now' : 'future';
}

export function isLineOptimal(
  { key }: ReconLine,
  reference: ReferenceComparison | undefined,
  slotReference: readonly SlotReference[] | undefined,
): boolean {
  const compared = key.startsWith('slot-')
    ? slotReference?.find(({ slot }) => key === `slot-${slot}`)
    : reference?.stages.find(({ step, note }) => step === key && !note);
  return gradeForDelta(compared?.delta) === 'optimal';
}

/** Where to play from after a press between the characters of the line's text: before or after the nearest token. */
export function seekTargetAt(line: ReconLine, tokens: readonly string[], offset: number): [number, number?] {
  let nearest = { distance: Infinity, place: 0, isAfter: false };
  let start = 0;
  tokens.forEach(({ length }, place) => {
    for (const isAfter of [false, true]) {
      const distance = Math.abs(offset - start - (isAfter ? length : 0));
      if (distance < nearest.distance) nearest = { distance, place, isAfter };
    }
    start += length + 1;
  });
  const range = line.moveRanges[nearest.place];
  if (!range) return [line.fromIdx];
  return nearest.isAfter ? [range.endIdx + 1, range.endTs] : [range.startIdx];
}
