/** Where in a competition an official scramble was used: its identity, its order among the others, its short label. */
import { isBoolean, isRecord, isText, isWholeNumberIn } from '../../base/value-checks.ts';

export interface CompetitionScrambleSlot {
  readonly competitionId: string;
  readonly eventId: string;
  readonly roundTypeId: string;
  /**
   * May be empty, as the check below allows for it.
   */
  readonly groupId: string;
  readonly isExtra: boolean;
  readonly scrambleNumber: number;
}

const matches = (value: unknown, form: RegExp): value is string => isText(value) && form.test(value);

/**
 * The single gate for slots: reading an id passes through it and writing one is checked by it. The
 * result is a new object with just these six fields, so extra ones are dropped.
 */
export function parseCompetitionScrambleSlot(value: unknown): CompetitionScrambleSlot | undefined {
  if (!isRecord(value)) return undefined;
  const { competitionId, eventId, roundTypeId, groupId, isExtra, scrambleNumber } = value;
  const isValid =
    matches(competitionId, /^[\w-]{1,32}$/) &&
    matches(eventId, /^[0-9a-z]{2,6}$/) &&
    matches(roundTypeId, /^[0-9a-z]$/) &&
    matches(groupId, /^[A-Za-z0-9]{0,3}$/) &&
    isBoolean(isExtra) &&
    isWholeNumberIn(scrambleNumber, 1, 999);
  return isValid ? { competitionId, eventId, roundTypeId, groupId, isExtra, scrambleNumber } : undefined;
}

/** Solves and marks store this text. */
export function competitionSlotId(slot: CompetitionScrambleSlot): string {
  // Refuses to write what parseCompetitionSlotId would not read back.
  if (!parseCompetitionScrambleSlot(slot)) throw new TypeError('Invalid WCA competition scramble slot');
  const { competitionId, eventId, roundTypeId, groupId, isExtra, scrambleNumber } = slot;
  // The order is part of the stored form and must match the destructuring in
  // parseCompetitionSlotId. The first scramble of group A in a 333 final gives
  // ["Madeup2099","333","f","A",0,1].
  return JSON.stringify([competitionId, eventId, roundTypeId, groupId, Number(isExtra), scrambleNumber]);
}

export function parseCompetitionSlotId(text: unknown): CompetitionScrambleSlot | undefined {
  // A valid id is far shorter than this, so longer text is turned away before it is parsed.
  if (!isText(text) || text.length > 1024) return undefined;
  let fields: unknown;
  try {
    fields = JSON.parse(text);
  } catch {
    return undefined; // the identity of some other source
  }
  if (!Array.isArray(fields) || fields.length !== 6) return undefined;
  const [competitionId, eventId, roundTypeId, groupId, extra, scrambleNumber] = fields;
  const slot = { competitionId, eventId, roundTypeId, groupId, isExtra: extra === 1, scrambleNumber };
  // Only the numbers 0 and 1 pass; without this test a 2 or a true would quietly be read as not
  // extra.
  return extra === 0 || extra === 1 ? parseCompetitionScrambleSlot(slot) : undefined;
}

/** In the order of listing. A round with a cutoff has an id of its own, and the rank of its plain twin. */
const rounds: readonly (readonly [id: string, rank: number, label: string])[] = [
  ['0', 0, 'Q'],
  ['h', 0, 'Q'],
  ['1', 1, 'R1'],
  ['d', 1, 'R1'],
  ['2', 2, 'R2'],
  ['e', 2, 'R2'],
  ['3', 3, 'R3'],
  ['g', 3, 'R3'],
  ['b', 4, 'BF'],
  ['c', 4, 'Fi'],
  ['f', 4, 'Fi'],
];

export const ROUND_LABELS: ReadonlyMap<string, string> = new Map(rounds.map(([id, , label]) => [id, label]));
/**
 * An unknown round is shown by its raw id.
 */
export const roundLabel = (id: string): string => ROUND_LABELS.get(id) ?? id;

/**
 * Unknown rounds come last. Two of them differ by 0, so their groups decide.
 */
const roundRank = (round: string): number => rounds.find(([id]) => id === round)?.[1] ?? Number.MAX_SAFE_INTEGER;

/**
 * Uses the position, not the rank, so that twins keep a fixed order: '1' is at 2 and 'd' at 3
 * though both rank 1. Unknown ids share the place behind the last.
 */
function listingPlace(round: string): number {
  const place = rounds.findIndex(([id]) => id === round);
  return place < 0 ? rounds.length : place;
}

/** A is 0, Z is 25, AA is 26. */
export function groupNumber(groupId: string): number {
  const letters: string[] = groupId.toUpperCase().match(/[A-Z]/g) ?? [];
  // Letters count from 1 in base 26, so AA is 1 * 26 + 1 = 27, less 1 is 26. An id without letters
  // would give -1 and is raised to 0, level with A.
  return Math.max(0, letters.reduce((sum, letter) => sum * 26 + letter.charCodeAt(0) - 64, 0) - 1);
}

type PlaceInEvent = Omit<CompetitionScrambleSlot, 'competitionId' | 'eventId'>;

/**
 * The first difference that is not 0 decides, so extras follow the regular scrambles of their own
 * group, not of the whole round. Competition and event are not compared; callers bring slots of
 * one event.
 */
export const compareCompetitionSlots = (a: PlaceInEvent, b: PlaceInEvent): number =>
  roundRank(a.roundTypeId) - roundRank(b.roundTypeId) ||
  groupNumber(a.groupId) - groupNumber(b.groupId) ||
  Number(a.isExtra) - Number(b.isExtra) ||
  a.scrambleNumber - b.scrambleNumber;

/**
 * Round 'd', group 'B', extra 2 reads 'R1,B,E2'; an empty group is dropped with its comma, as in
 * 'R1,3'.
 */
export const competitionSlotLabel = (round: string, group: string, number: number, isExtra: boolean): string =>
  [roundLabel(round), group, `${isExtra ? 'E' : ''}${number}`].filter(Boolean).join(',');

/** The groups are those of one round, or of all when `round` is empty. */
export function listCompetitionRoundsAndGroups(
  rows: readonly Pick<CompetitionScrambleSlot, 'eventId' | 'roundTypeId' | 'groupId'>[] | undefined,
  event: string | undefined,
  round: string,
): { rounds: string[]; groups: string[]; hasEvent: boolean | undefined } {
  // Undefined says that the question cannot be answered yet, while false below means the rows are
  // there and lack the event.
  if (!rows || !event) return { rounds: [], groups: [], hasEvent: undefined };
  const ofEvent = rows.filter((row) => row.eventId === event);
  const ofRound = ofEvent.filter((row) => round === '' || row.roundTypeId === round);
  // Drops repeats and empty ids, then sorts; with no round chosen, a group found in several rounds
  // is listed once.
  const distinct = (ids: string[], place: (id: string) => number) =>
    [...new Set(ids)].filter(Boolean).sort((a, b) => place(a) - place(b));
  return {
    rounds: distinct(
      ofEvent.map((row) => row.roundTypeId),
      listingPlace,
    ),
    groups: distinct(
      ofRound.map((row) => row.groupId),
      groupNumber,
    ),
    hasEvent: ofEvent.length > 0,
  };
}
