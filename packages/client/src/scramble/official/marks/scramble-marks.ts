/** Marks: who has solved an official scramble, and in what time. Anybody may read them; a person writes only their own. */
import { asRecord, isText, isWholeNumberIn } from '../../../base/value-checks.ts';
import type { Penalty } from '../../../records/timer-records.ts';
import { parseEvery } from '../../../server/competitions/scramble-rows.ts';
import { type Fetcher, requestWithTimeout } from '../../../server/request.ts';
import { type CompetitionScrambleSlot, competitionSlotId, parseCompetitionScrambleSlot } from '../competition-slots.ts';

/** A hundred hours. */
export const MAX_MARK_TIME_CS = 36_000_000;

export interface OwnMark {
  readonly country: string;
  /**
   * Hundredths of a second, from 1 up to MAX_MARK_TIME_CS; null is a mark without a time.
   */
  readonly timeCs: number | null;
}

export interface ScrambleMark extends OwnMark {
  /** For a person without one, "u" and their user id. */
  readonly wcaId: string;
  readonly name: string;
  readonly createdAt: number;
}

/** The list may be only the first of them. */
export interface ScrambleMarksAnswer {
  /**
   * At least the length of the list; a response that says less is refused as a whole.
   */
  readonly count: number;
  readonly marks: readonly ScrambleMark[];
}

export interface MarksServer {
  readonly apiBase: string;
  readonly fetcher: Fetcher;
}
type SignedIn = MarksServer & { readonly token: string };

/**
 * Read off the function below, so a field changed there also changes the query and the body that
 * the requests send.
 */
export type ScrambleMarkKey = ReturnType<typeof wcaSlotToMarkKey>;

/** The slot in the server's names. */
export function wcaSlotToMarkKey(slot: CompetitionScrambleSlot) {
  // The static type does not rule out malformed values, so they are caught here, before a request
  // is built from them.
  if (!parseCompetitionScrambleSlot(slot)) throw new TypeError('Invalid WCA competition scramble slot');
  const { competitionId: ci, eventId: e, roundTypeId: r, groupId: g, scrambleNumber: n } = slot;
  return { ci, e, r, g, x: Number(slot.isExtra), n };
}

/** The id of the slot that a key names. */
export function markKeyToWcaSlot({ ci, e, r, g, x, n }: ScrambleMarkKey): string {
  const slot = { competitionId: ci, eventId: e, roundTypeId: r, groupId: g, isExtra: x === 1, scrambleNumber: n };
  // The slot above holds only whether x is 1, so without a check of x itself a key with x = 2
  // would quietly name the slot of x = 0.
  if ((x !== 0 && x !== 1) || !parseCompetitionScrambleSlot(slot)) throw new TypeError('Invalid WCA scramble mark key');
  return competitionSlotId(slot);
}

const isCount = (value: unknown): value is number => isWholeNumberIn(value, 0, Number.MAX_SAFE_INTEGER);
/**
 * Two capitals, or the empty string for no country: GB passes, gb does not.
 */
const isCountry = (value: unknown): value is string => isText(value) && /^([A-Z]{2})?$/.test(value);
/**
 * Zero is refused, so a missing time has to be given as null.
 */
const isMarkTime = (value: unknown): value is number | null =>
  value === null || isWholeNumberIn(value, 1, MAX_MARK_TIME_CS);

function parseScrambleMark({
  wcaId,
  name,
  country,
  timeCs,
  createdAt,
}: Record<string, unknown>): ScrambleMark | undefined {
  const isPerson = isText(wcaId) && /^[\w:-]{1,20}$/.test(wcaId) && isText(name) && name.length <= 200;
  const isValid = isPerson && isCountry(country) && isMarkTime(timeCs) && isCount(createdAt);
  return isValid ? { wcaId, name, country, timeCs, createdAt } : undefined;
}

function parseScrambleMarksResponse(body: unknown): ScrambleMarksAnswer | undefined {
  const { count, marks: list } = asRecord(body);
  const marks = parseEvery(list, parseScrambleMark);
  // A count of 250 with 100 marks is a shortened list and passes, as does 0 with an empty one; 2
  // with 3 marks contradicts itself.
  return marks && isCount(count) && count >= marks.length ? { count, marks } : undefined;
}

/**
 * Trailing slashes are cut first, so /api and /api/ lead to the same address.
 */
const scrambleMarksUrl = (apiBase: string) => `${apiBase.replace(/\/+$/, '')}/v1/scramble-marks`;
/**
 * The two numbers become text for the query, and an x of 0 is sent as x=0 rather than dropped.
 */
const scrambleMarkQuery = (key: ScrambleMarkKey) => new URLSearchParams({ ...key, x: `${key.x}`, n: `${key.n}` });

/** What is no JSON fails the check that follows. */
const bodyOf = (response: Response): Promise<unknown> => response.json().catch(() => undefined);

/**
 * Reading needs no token. The caller gets either a checked answer or a rejection, for a bad status
 * as for a malformed body, so MarksCache stores nothing after a failure.
 */
export async function fetchScrambleMarks(key: ScrambleMarkKey, { apiBase, fetcher }: MarksServer) {
  const response = await requestWithTimeout(fetcher, `${scrambleMarksUrl(apiBase)}?${scrambleMarkQuery(key)}`);
  if (!response.ok) throw new Error(`Failed to fetch WCA scramble marks (${response.status})`);
  const answer = parseScrambleMarksResponse(await bodyOf(response));
  if (!answer) throw new Error('Invalid WCA scramble marks response');
  return answer;
}

/**
 * Shared by creating and updating, which differ in the method and in how the reply is read. Token
 * and mark are checked before anything is sent.
 */
async function sendScrambleMark(key: ScrambleMarkKey, mark: OwnMark, server: SignedIn, method: 'POST' | 'PATCH') {
  const { apiBase, fetcher, token } = server;
  // A header value cannot hold a line break, so a token with one is treated like a missing one.
  if (!token || /[\r\n]/.test(token)) throw new Error('WCA scramble mark login required');
  if (!isMarkTime(mark.timeCs) || !isCountry(mark.country)) throw new TypeError('Invalid WCA scramble mark');
  const response = await requestWithTimeout(fetcher, scrambleMarksUrl(apiBase), {
    method,
    headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
    body: JSON.stringify({ ...key, ...mark }),
  });
  if (!response.ok) throw new Error(`Failed to post WCA scramble mark (${response.status})`);
  const { ok, createdAt, updated: said } = asRecord(await bodyOf(response));
  // A reply to POST counts as updated without saying so; a reply to PATCH must state it.
  const updated = method === 'POST' || said;
  if (ok === true && updated === true && isCount(createdAt)) return { createdAt, updated };
  // The reply to a PATCH that found no mark: a success without a creation time. A POST cannot get
  // here, since updated is true for it, so postScrambleMark resolves to a number.
  if (ok === true && updated === false && createdAt === null) return { createdAt, updated };
  throw new Error('Invalid WCA scramble mark response');
}

/** Creates or replaces the person's mark, and answers when it was made. */
export const postScrambleMark = async (key: ScrambleMarkKey, mark: OwnMark, server: SignedIn) =>
  (await sendScrambleMark(key, mark, server, 'POST')).createdAt;

/** Whether the person had a mark to update. */
export const patchScrambleMark = async (key: ScrambleMarkKey, mark: OwnMark, server: SignedIn) =>
  (await sendScrambleMark(key, mark, server, 'PATCH')).updated;

export function scrambleMarkMode({
  penalty,
  signedIn,
  enabled,
}: {
  penalty: Penalty;
  signedIn: boolean;
  enabled: boolean;
}) {
  // Without a sign-in, or with a penalty other than these two, there is no mode at all. A +2 still
  // counts as solved.
  if (!signedIn || (penalty !== 'ok' && penalty !== '+2')) return undefined;
  // With enabled off the answer is still a mode, not undefined, so callers must tell the three
  // results apart.
  return enabled ? 'upsert' : 'update-only';
}
