/** Older releases stored a document for each source. These are only read. */
import { asRecord } from '../../../base/value-checks.ts';
import { toWcaEventId } from '../../../catalogue/wca-event-ids.ts';
import { competitionSlotId } from '../competition-slots.ts';
import { normalizeWcaSourceRequest, type WcaSourceRequest, wcaRequestIdentity } from '../official-request.ts';
import { type CompetitionScramble, parseStoredCompetitionScramble, type WcaPoolRow } from '../official-rows.ts';
import { distinctBySlot } from './pool-rows.ts';
import { settingsFromWcaPoolSource, type WcaPoolSource } from './pool-source.ts';
import { isFresh, readStored, SAVED_ROWS, type SmallStore } from './pool-storage.ts';

/**
 * Part of keys that already exist on devices; with another prefix the old documents would not be
 * found.
 */
const PREFIX = 'tavrinel.mobile.real-scrambles';

/**
 * Turns the long field names of the old records into the short ones of the pool. `nonOptimal` is
 * present only when true, not stored as false.
 */
function toPoolRow(record: CompetitionScramble): WcaPoolRow {
  const { competitionId: ci, competitionName: cn, eventId: e, roundTypeId: r, groupId: g, scrambleNumber: n } = record;
  const meta = {
    ci,
    cn,
    e,
    r,
    g,
    n,
    x: record.isExtra ? 1 : 0,
    ...(record.nonOptimal && { nonOptimal: true }),
  } as const;
  return { slot: competitionSlotId(record), scramble: record.scramble, meta };
}

/**
 * Gives the stored rows that fit the wish, or an empty list if the document is absent, stale,
 * malformed or made for another source.
 */
function loadPersistedRealScrambles(wish: WcaSourceRequest, store: () => SmallStore | undefined): WcaPoolRow[] {
  const request = normalizeWcaSourceRequest(wish);
  const { event } = request;
  const wcaEvent = toWcaEventId(event);
  const identity = wcaRequestIdentity(request);
  const read = (suffix: string) => readStored(store, `${PREFIX}.${suffix}`);
  // The oldest documents name no source: they hold any scrambles of their event, and would not fit a narrower wish.
  const isUnfiltered = identity === wcaRequestIdentity({ event, wcaUseOptimal: request.wcaUseOptimal });
  // Version 2 goes before version 1, which is looked up for 3x3x3 only.
  const readOldest = () => read(`${event}.v2`) ?? (event === '333' && read('333.v1'));
  // The document named after this exact source comes first. The oldest ones are tried only when it
  // is absent, and not at all for 2x2x2.
  const stored = asRecord(read(`${identity}.v6`) ?? (event !== '222' && isUnfiltered && readOldest()));
  // A field that the document lacks takes the expected value and so passes the check below; one
  // that is present must match. A document with just `savedAt` and `scrambles` is therefore
  // accepted.
  const { fetchedAt, savedAt, sourceKey = identity, timerEventId = event, wcaEventId = wcaEvent, scrambles } = stored;
  const time = typeof fetchedAt === 'number' ? fetchedAt : savedAt;
  const fits = sourceKey === identity && timerEventId === event && wcaEventId === wcaEvent;
  if (!wcaEvent || !fits || !isFresh(time) || !Array.isArray(scrambles)) return [];
  const records = scrambles.flatMap((record) => parseStoredCompetitionScramble(record, wcaEvent, request) ?? []);
  // Duplicates go before the cut, so that they don't use up places among the saved rows.
  return distinctBySlot(records.map(toPoolRow)).slice(0, SAVED_ROWS);
}

/**
 * A pool source has no settings for type and steps, so they are put back here; the identity that
 * names the stored document is computed from the whole request. An absent type filter means
 * `full`, and steps from 4 to 6 become `genSteps: [4, 6]`.
 */
export function olderRowsOf(source: WcaPoolSource, store: () => SmallStore | undefined): WcaPoolRow[] {
  const { event, optimal, typeFilter = 'full', stepFilter: steps } = source;
  const request: WcaSourceRequest = {
    ...settingsFromWcaPoolSource(source),
    ...{ event, scramble222Mode: optimal ? 'optimal' : 'wca', scramble222Type: typeFilter },
    ...(steps && { genByStepsOn: true, genStepsMetric: steps.metric, genSteps: [steps.lo, steps.hi] }),
  };
  return loadPersistedRealScrambles(request, store);
}
