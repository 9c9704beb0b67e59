/** What a scramble of a chosen step count costs. Tables are built once, so measured once, at the rarest count. */
import { generateBySteps } from '@tavrinel/client/difficulty/by-steps/non222-steps.ts';
import { generate222BySteps, stepTables222 } from '@tavrinel/client/difficulty/cube222/cube222-by-steps.ts';
import { byStepsMetrics } from '@tavrinel/client/records/settings/by-steps.ts';
import { byStepsSettingsOf } from '@tavrinel/client/records/settings/by-steps-choice.ts';
import { type Figure, timed } from './bench.ts';

export async function byStepsBench(): Promise<Figure[]> {
  // Built ahead of the loop, so that the table has a figure of its own and no 2x2x2 scramble below
  // includes its cost.
  const tableTime = await timed(stepTables222.htm);
  const figures: Figure[] = [{ what: 'the complete 2x2x2 table', measured: tableTime, atMost: 300 }];
  for (const [event, metrics] of Object.entries(byStepsMetrics)) {
    for (const { key: metric, range } of metrics) {
      // `lo` and `hi` are both the upper end of the range, which asks for exactly that count.
      const filter = { event, metric, lo: range[1], hi: range[1] };
      const time = await timed(() =>
        event === '222'
          ? generate222BySteps(byStepsSettingsOf(filter), Math.random, 'wca')
          : generateBySteps(filter, Math.random),
      );
      // The first such scramble has to wait for the table as well, so its time is added back: 200
      // ms for the table and 50 ms for the scramble count as 250 ms. Other metrics and events keep
      // their own time.
      const measured = time + (event === '222' && metric === 'htm' ? tableTime : 0);
      figures.push({ what: `first scramble by steps, ${event} ${metric} ${range[1]}`, measured, atMost: 2000 });
    }
  }
  return figures;
}
