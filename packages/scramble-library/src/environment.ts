/** Where the library runs, and the text patterns that several of its modules share. */

const scope = globalThis as { process?: { versions?: { node?: string } }; WorkerGlobalScope?: unknown };

export const isInScriptHost = scope.process?.versions?.node !== undefined;
/** Anywhere but on a page. */
export const isInWorker = isInScriptHost || scope.WorkerGlobalScope !== undefined;

type Work<Params extends unknown[], Result> = ((...params: Params) => Result) | undefined;

/** Calls the function meant for this place; where there is none, the answer is an empty object. */
export function execBoth<Params extends unknown[], Result>(
  funcMain: Work<Params, Result>,
  funcWorker: Work<Params, Result>,
  params?: Params,
): Result | Record<string, never> {
  const work = isInWorker ? funcWorker : funcMain;
  return work ? work(...((params ?? []) as Params)) : {};
}

export const execMain = <Params extends unknown[], Result>(func: Work<Params, Result>, params?: Params) =>
  execBoth(func, undefined, params);

export const execWorker = <Params extends unknown[], Result>(func: Work<Params, Result>, params?: Params) =>
  execBoth(undefined, func, params);

/** The keys of puzzles that are drawn as nets of polyhedra, as alternatives of a pattern. */
export const UDPOLY_RE = 'skb|m?pyr|prc|heli(?:2x2|cv)?|crz3a|giga|mgm|klm|redi|dino|fto|dmd|ctico';
export const TWISTY_RE = `sq1|clk|udpoly|${UDPOLY_RE}`;

/** Puts value n in the place of each {n}; one that is missing, zero or false leaves nothing. */
export const format = (template: string, values: readonly unknown[]): string =>
  template.replace(/\{(\d+)\}/g, (_, n: string) => String(values[Number(n)] || ''));
