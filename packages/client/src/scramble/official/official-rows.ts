/** Official scrambles as they arrive from the server's index and from storage. */

import { asRecord, isBoolean, isRecord, isText } from '../../base/value-checks.ts';
import { isWcaEventId } from '../../catalogue/wca-event-ids.ts';
import { is222Family } from '../../difficulty/cube222/cube222-families.ts';
import { normalizeScrambleText } from '../../puzzles/notation/scramble-text.ts';
import { isScramble222PoolType } from '../../records/settings/scramble-222-types.ts';
import { isBit, isFlag, parseEvery } from '../../server/competitions/scramble-rows.ts';
import type { ScrambleRequest } from '../scramble-providers.ts';
import { type CompetitionScrambleSlot, competitionSlotId, parseCompetitionScrambleSlot } from './competition-slots.ts';
import { isIn333Family } from './official-difficulty.ts';

/** One served scramble, as slots, solves and battles hold it. */
export interface CompetitionScramble extends CompetitionScrambleSlot {
  readonly competitionName: string;
  readonly scramble: string;
  /** The shortest form was asked for and the server had none. */
  readonly nonOptimal?: boolean;
}

/** The server's names: competition id and name, event, round, group, number, extra. */
interface RowPlace {
  readonly ci: string;
  readonly cn: string;
  readonly e: string;
  readonly r: string;
  readonly g: string;
  readonly n: number;
  readonly x: 0 | 1;
}

export interface WcaScrambleRow extends RowPlace {
  readonly scramble: string;
  /** The shortest scramble to the same state. */
  readonly o?: string;
}

/**
 * The place is optional in storage, but poolRowToCompetitionScramble throws without it.
 */
export interface WcaPoolRow {
  readonly slot: string;
  readonly scramble: string;
  readonly meta?: RowPlace & { readonly nonOptimal?: boolean };
}

/**
 * Pool rows and stored scrambles are held to this length; parseServerRow does not test it.
 */
export const MAX_SCRAMBLE_LENGTH = 20_000;

const isScrambleText = (value: unknown): value is string =>
  isText(value) && value.trim() !== '' && value.length <= MAX_SCRAMBLE_LENGTH;

/**
 * Checks types alone. Whether the place names a slot and the scramble is more than blanks is
 * tested in parseWcaPoolRow.
 */
function parseServerRow({ scramble, o, ci, cn, e, r, g, n, x }: Record<string, unknown>): WcaScrambleRow | undefined {
  if (!isText(scramble) || !isText(ci) || !isText(cn) || !isText(e) || !isText(r) || !isText(g)) return undefined;
  // A row may lack o, but a null there makes it invalid.
  if (!Number.isSafeInteger(n) || !isBit(x) || (o !== undefined && !isText(o))) return undefined;
  return { scramble, ...(o !== undefined && { o }), ci, cn, e, r, g, n: n as number, x };
}

export function parseByDifficultyResponse(body: unknown) {
  const { total, page, pageSize, scrambles: list } = asRecord(body);
  const scrambles = parseEvery(list, parseServerRow);
  // Numbers sent as text fail here, and one bad figure refuses the whole response.
  if (!scrambles || ![total, page, pageSize].every(Number.isSafeInteger)) return undefined;
  return { total: total as number, page: page as number, pageSize: pageSize as number, scrambles };
}

/**
 * Takes unknown values, as the slot parser decides whether they fit. Boolean(x) turns whatever it
 * gets into a yes or no, so the row parsers below check x themselves.
 */
const slotOfRow = ({ ci, e, r, g, n, x }: Partial<Record<keyof RowPlace, unknown>>) =>
  parseCompetitionScrambleSlot({
    competitionId: ci,
    eventId: e,
    roundTypeId: r,
    groupId: g,
    isExtra: Boolean(x),
    scrambleNumber: n,
  });

/**
 * For a row whose scramble and place are kept apart. The slot id is derived from the place, not
 * read from storage.
 */
export function parseWcaPoolRowParts(scramble: unknown, meta: unknown): WcaPoolRow | undefined {
  if (!isScrambleText(scramble) || !isRecord(meta)) return undefined;
  const { cn, x, nonOptimal } = meta;
  const slot = slotOfRow(meta);
  if (!slot || !isText(cn) || !isBit(x) || (nonOptimal !== undefined && !isBoolean(nonOptimal))) return undefined;
  // The place is rebuilt from the parsed slot, so it agrees with the id, and further fields of
  // meta are not carried along.
  const { competitionId: ci, eventId: e, roundTypeId: r, groupId: g, scrambleNumber: n } = slot;
  const place = { ci, cn, e, r, g, n, x };
  return {
    slot: competitionSlotId(slot),
    scramble,
    meta: { ...place, ...(nonOptimal !== undefined && { nonOptimal }) },
  };
}

/** A merged 3x3x3 pool also holds scrambles of an event that competitions have given up. */
export function poolRowToCompetitionScramble({ scramble, meta }: WcaPoolRow): CompetitionScramble {
  const slot = meta && slotOfRow(meta);
  // Throws where the parsers return undefined: a row without a place, or with one that names no
  // known event, ends the conversion.
  if (!slot || !(isWcaEventId(slot.eventId) || isIn333Family(slot.eventId)))
    throw new Error('invalid official WCA row');
  // A stored false is dropped, so the field is either true or absent.
  return { ...slot, competitionName: meta.cn, scramble, ...(meta.nonOptimal && { nonOptimal: true }) };
}

/**
 * With useOptimal a filled o replaces the scramble; if it is missing or blank, the scramble as
 * used is taken and the result says nonOptimal. Without useOptimal, o is ignored and no such mark
 * is set.
 */
export function parseWcaPoolRow(value: unknown, event: string, useOptimal = false): CompetitionScramble | undefined {
  const row = asRecord(value);
  const slot = slotOfRow(row);
  const isOptimal = useOptimal && isText(row.o) && row.o.trim() !== '';
  const text = isOptimal ? row.o : row.scramble;
  // False when there is no text, which the check below then refuses. Length and blankness are thus
  // judged after normalizing.
  const scramble = isText(text) && normalizeScrambleText(text);
  // A row that names no slot fails the same comparison, because undefined equals no event.
  if (slot?.eventId !== event || !isFlag(row.x) || !isScrambleText(scramble)) return undefined;
  // A missing or blank name gives way to the competition's id.
  const competitionName = (isText(row.cn) && row.cn.trim()) || slot.competitionId;
  return { ...slot, competitionName, scramble, ...(useOptimal && !isOptimal && { nonOptimal: true }) };
}

export function parseStoredCompetitionScramble(
  value: unknown,
  event: string,
  { scramble222Type = 'full' }: Pick<ScrambleRequest, 'scramble222Type'>,
): CompetitionScramble | undefined {
  const stored = asRecord(value);
  const { competitionId: ci, competitionName: cn, eventId: e, roundTypeId: r, groupId: g, scramble } = stored;
  // Stored fields are put under the server's names to pass the same checks as a fresh row. No
  // shortest form is asked for here, so nonOptimal has to come from storage, at the end.
  const record = parseWcaPoolRow({ scramble, ci, cn, e, r, g, n: stored.scrambleNumber, x: stored.isExtra }, event);
  if (!record) return undefined;
  // A 2x2x2 scramble kept from an earlier type is refused when it does not belong to the type
  // wanted now.
  if (event === '222' && isScramble222PoolType(scramble222Type) && !is222Family(record.scramble, scramble222Type))
    return undefined;
  return stored.nonOptimal === true ? { ...record, nonOptimal: true } : record;
}
