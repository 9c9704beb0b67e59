/** Six figures of a day's solves, each set against the day of practice before it. */
import type { LocalizedText } from '../../base/localized-text.ts';
import { averageTurnMetrics } from '../../recon/turn-metrics.ts';
import { meanOfAll } from '../../records/results/list-figures.ts';
import { bestSingle, formatEventResult } from '../../records/results/solve-results.ts';
import type { SolveList } from '../../records/timer-records.ts';
import { absFixed } from '../chart-data.ts';
import { bestSingleText } from '../session-summary.ts';
import { type ChangeMark, isResult } from './overview-figures.ts';

export interface DailyRow {
  readonly key: string;
  readonly label: LocalizedText;
  readonly note: LocalizedText | undefined;
  readonly value: string;
  /** The arrow says whether the value rose; the tone, whether that is good. */
  readonly change: ChangeMark | undefined;
}

type Format = (value: number) => string;

const percent: Format = (value) => `${absFixed(0)(value)}%`;

/** Without a format of its own a figure is a result of the event. */
const metrics = [
  { key: 'mean', label: { en: 'Mean', zh: '平均成绩' }, lowerIsBetter: true, format: undefined },
  { key: 'best', label: { en: 'Best', zh: '最佳成绩' }, lowerIsBetter: true, format: undefined },
  { key: 'count', label: { en: 'Solves', zh: '练习次数' }, lowerIsBetter: false, format: absFixed(0) },
  { key: 'stm', label: { en: 'Mean STM', zh: '平均步数' }, lowerIsBetter: true, format: absFixed(1) },
  { key: 'tps', label: { en: 'Mean TPS', zh: '平均 TPS' }, lowerIsBetter: false, format: absFixed(2) },
  { key: 'fluency', label: { en: 'Mean fluency', zh: '平均流畅' }, lowerIsBetter: false, format: percent },
] as const;

/** None for a change too small to show in the figure's digits. */
function changeMark(change: number, lowerIsBetter: boolean, format: Format): ChangeMark | undefined {
  const size = format(Math.abs(change));
  if (size === format(0)) return undefined;
  const text = `${change > 0 ? '▲' : '▼'} ${size}`;
  return { text, tone: change < 0 === lowerIsBetter ? 'better' : 'worse' };
}

export function dailyRows(solves: SolveList, before: SolveList | undefined, event: string): DailyRow[] {
  const figuresOf = (list: SolveList) => ({
    mean: meanOfAll(list),
    best: bestSingle(list, event),
    count: list.length,
    ...averageTurnMetrics(list),
  });
  const [current, previous] = [figuresOf(solves), before && figuresOf(before)];
  const { n } = current;
  const logged = n > 0 && n !== solves.length ? { en: `${n} with a move log`, zh: `${n} 把有动作流` } : undefined;

  return metrics.map(({ key, label, lowerIsBetter, format = (ms: number) => formatEventResult(event, ms) }) => {
    const [value, earlier] = [current[key], previous?.[key]];
    const row = { key, label, note: key === 'stm' ? logged : undefined, change: undefined };
    if (!isResult(value)) return { ...row, value: '—' };
    // Multi-blind attempts are ranked by their scores, so a difference of times says nothing.
    if (event === '333mbld' && key === 'best') return { ...row, value: bestSingleText(solves, event) };
    const isComparable = isResult(earlier) && !(event === '333mbld' && key === 'mean');
    return {
      ...row,
      value: format(value),
      change: isComparable ? changeMark(value - earlier, lowerIsBetter, format) : undefined,
    };
  });
}
