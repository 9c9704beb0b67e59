/** The library's whole interface by message. A command that fails throws: its owner sees the worker's error event. */

import type { ScrambleLibraryApi } from '../library.ts';

/** A request carries the command's arguments last, its reply the result. */
export type LibraryWorkerCommand = readonly [id: unknown, cmd: unknown, payload: unknown];

const operations = new Map<unknown, keyof ScrambleLibraryApi>([
  ['scrtype', 'getScrambleTypes'],
  ['scramble', 'getScramble'],
  ['seed', 'setSeed'],
  ['image', 'getImage'],
  ['set', 'setGlobal'],
]);

export function answerCommand(library: ScrambleLibraryApi, message: unknown): LibraryWorkerCommand {
  const [id, cmd, args] = Array.isArray(message) ? message : [];
  const operation = operations.get(cmd);
  return [id, cmd, operation && Reflect.apply(library[operation], library, args ?? [])];
}
