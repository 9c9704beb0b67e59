/**
 * Many solves as a few texts, for the way to or from a worker.
 *
 * A message is copied in one go, and 100,000 objects would hold the screen. Texts can be written and read a few at
 * a time, and as bytes they are handed over: even copying 20 MB of text takes a tenth of a second.
 */
import { pauseIfDue } from '../base/pauses.ts';
import type { SolveList, SolveRecord } from '../records/timer-records.ts';
import type { DocumentChange } from './document-changes.ts';

export type PackedSolves = Uint8Array<ArrayBuffer>[];

const PACK_SOLVES = 500;

/** What to transfer with the message that carries these lists. */
export const buffersOf = (lists: readonly PackedSolves[]): ArrayBuffer[] => lists.flat().map(({ buffer }) => buffer);

export async function packSolves(solves: SolveList): Promise<PackedSolves> {
  const packs: PackedSolves = [];
  for (let start = 0; start < solves.length; start += PACK_SOLVES) {
    await pauseIfDue();
    packs.push(new TextEncoder().encode(JSON.stringify(solves.slice(start, start + PACK_SOLVES))));
  }
  return packs;
}

export async function unpackSolves(packs: PackedSolves): Promise<SolveRecord[]> {
  const solves: SolveRecord[] = [];
  for (const pack of packs) {
    await pauseIfDue();
    solves.push(...JSON.parse(new TextDecoder().decode(pack)));
  }
  return solves;
}

const splicesOf = ({ solves }: DocumentChange) =>
  solves.flatMap(({ lists }) => lists.flatMap(({ splice }) => splice ?? []));

export const isBulky = (change: DocumentChange): boolean =>
  splicesOf(change).reduce((count, { added }) => count + added.length, 0) > PACK_SOLVES;

/** The change without its solves, and these list by list. */
export async function packChange(change: DocumentChange): Promise<[DocumentChange, PackedSolves[]]> {
  const packed: PackedSolves[] = [];
  for (const { added } of splicesOf(change)) packed.push(await packSolves(added));
  const solves = change.solves.map(({ sessionId, lists }) => ({
    sessionId,
    lists: lists.map(({ event, splice }) => ({ event, splice: splice && { ...splice, added: [] } })),
  }));
  return [{ ...change, solves }, packed];
}

export async function refillChange(change: DocumentChange, packed: readonly PackedSolves[]): Promise<void> {
  for (const [place, splice] of splicesOf(change).entries()) splice.added = await unpackSolves(packed[place]!);
}
