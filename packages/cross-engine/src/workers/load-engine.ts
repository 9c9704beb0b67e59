/** The solver module is a file of its own beside the workers, so that both of them share one download. */
import type * as engine from '../cross_solver.ts';

export type Engine = typeof engine;
export type LoadEngine = (glueUrl: string, moduleUrl: string) => Promise<Engine>;

export const loadEngine: LoadEngine = async (glueUrl, moduleUrl) => {
  const loaded: Engine = await import(/* @vite-ignore */ glueUrl);
  await loaded.default(moduleUrl);
  return loaded;
};
