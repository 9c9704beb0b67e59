/** What the page and the worker that keeps the document say to each other. */

import type { TimerData } from '../records/timer-records.ts';
import type { DocumentChange } from './document-changes.ts';
import type { DocumentKeeper, StoredValue } from './document-keeper.ts';
import { type Parcel, parcelsOf, withoutAllSolves } from './document-parcels.ts';
import { type PackedSolves, refillChange } from './packed-solves.ts';
import { ForeignWriteError } from './timer-storage.ts';

export type KeeperOperation = keyof DocumentKeeper;

export interface KeeperRequest {
  id: number;
  operation: KeeperOperation;
  inputs: unknown[];
  /** The solves of a bulky change, which is the first input and travels without them. */
  packed?: PackedSolves[];
}

/** Asks whether the worker still lives; it sends the same word back. */
export const ROLL_CALL = 'roll call';

/** A checked document travels as parcels, followed by a result that holds its outline. */
export type KeeperReply = { id: number } & (
  | { kind: 'parcel'; parcel: Parcel }
  | { kind: 'result'; result: unknown }
  | { kind: 'failure'; error: unknown; isForeignWrite: boolean }
);

export const holdsDocument = (result: unknown): result is StoredValue & { value: TimerData } =>
  typeof result === 'object' && result !== null && 'isClean' in result && result.isClean === true;

export async function answerRequest(
  keeper: DocumentKeeper,
  { id, operation, inputs, packed }: KeeperRequest,
  reply: (message: KeeperReply) => void,
): Promise<void> {
  try {
    if (packed) await refillChange(inputs[0] as DocumentChange, packed);
    const run = keeper[operation] as (...inputs: unknown[]) => Promise<unknown>;
    const result = await run.apply(keeper, inputs);
    if (!holdsDocument(result)) return reply({ id, kind: 'result', result });
    for (const parcel of parcelsOf(result.value)) reply({ id, kind: 'parcel', parcel });
    reply({ id, kind: 'result', result: { ...result, value: withoutAllSolves(result.value) } });
  } catch (error) {
    reply({ id, kind: 'failure', error, isForeignWrite: error instanceof ForeignWriteError });
  }
}
