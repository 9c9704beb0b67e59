/** What every measurement says, and how it is taken: several runs, their median, beside a yardstick of the same run. */

export interface Figure {
  what: string;
  /** In ms unless the text says otherwise. */
  measured: number;
  atMost: number;
  unit?: string;
  yardstick?: string;
}

export type Bench = () => Promise<Figure[]> | Figure[];

export function median(values: readonly number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? Number.NaN;
}

export async function medianOf(runs: number, run: () => Promise<number> | number): Promise<number> {
  const values: number[] = [];
  for (let i = 0; i < runs; i++) values.push(await run());
  return median(values);
}

export async function timed(work: () => unknown): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

/** How fast this machine is just now: filling and summing 4 million numbers. */
export const machineSpeed = (): Promise<number> =>
  medianOf(3, () =>
    timed(() => {
      const numbers = new Float64Array(4_000_000);
      for (let i = 0; i < numbers.length; i++) numbers[i] = Math.sqrt(i);
      return numbers.reduce((sum, number) => sum + number, 0);
    }),
  );
