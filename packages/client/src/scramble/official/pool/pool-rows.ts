/** The four places that rows come from: random samples, a competition's list, the difficulty index, the examples. */
import { integerRange } from '../../../base/number-ranges.ts';
import { asRecord, isText } from '../../../base/value-checks.ts';
import { scrambleLengths } from '../../../difficulty/scramble-lengths.ts';
import { normalizeScrambleText } from '../../../puzzles/notation/scramble-text.ts';
import type { CompetitionScrambleRow } from '../../../server/competitions/scramble-rows.ts';
import { type Fetcher, HttpStatusError, requestWithTimeout } from '../../../server/request.ts';
import { compareCompetitionSlots, parseCompetitionSlotId } from '../competition-slots.ts';
import { isIn333Family } from '../official-difficulty.ts';
import { entryAt } from '../official-difficulty-model.ts';
import { buildWcaScrambleQuery } from '../official-queries.ts';
import { parseWcaPoolRowParts, type WcaPoolRow } from '../official-rows.ts';
import type { ScrambleStatsClient } from '../scramble-stats-client.ts';
import { settingsFromWcaPoolSource, type WcaPoolSource } from './pool-source.ts';

/**
 * Also the yardstick for completeness: an answer with fewer rows than this is taken as the whole
 * source.
 */
export const BATCH_SIZE = 50;
const INDEX_PAGE_SIZE = 200;

/**
 * Everything that reaches outside is handed in, so tests can replace the servers.
 */
export interface RowOrigins {
  apiUrl(path: string): string;
  fetcher: Fetcher;
  difficulty: Omit<ScrambleStatsClient, 'loadCatalog'>;
  /**
   * Undefined means that the list could not be had, not that the competition is empty;
   * `listedRows` turns it into an error.
   */
  loadCompetition(id: string, signal: AbortSignal): Promise<CompetitionScrambleRow[] | undefined>;
}

/**
 * What one load is for. `wcaEvent` is the event's name on the server's side, which rows are
 * checked against.
 */
export interface RowLoad {
  readonly source: WcaPoolSource;
  readonly wcaEvent: string;
  readonly signal: AbortSignal;
}

/**
 * The first row of a slot wins and the order is kept. `seen.add` returns the set, which is truthy,
 * so one expression both records a new slot and lets its row pass.
 */
export function distinctBySlot(rows: readonly WcaPoolRow[]): WcaPoolRow[] {
  const seen = new Set<string>();
  return rows.filter(({ slot }) => !seen.has(slot) && seen.add(slot));
}

/**
 * A blank text counts as absent, so a row with an empty optimal scramble falls back to its
 * ordinary one.
 */
const isFilled = (value: unknown): value is string => isText(value) && value.trim() !== '';

/** From rows in the server's names; those that fail their checks or belong to another event are dropped. */
function toPoolRows(rows: readonly unknown[], { source, wcaEvent }: Omit<RowLoad, 'signal'>): WcaPoolRow[] {
  const valid = rows.flatMap((row) => {
    const { scramble, o, ci, cn, e, r, g, n, x } = asRecord(row);
    // Rows of other events pass only under a merged difficulty filter, and then only those of the
    // 3x3x3 family.
    if (e !== wcaEvent && !(source.diff?.merged && isText(e) && isIn333Family(e))) return [];
    // With an optimal source, a row that has no optimal scramble is kept with its ordinary one and
    // marked `nonOptimal`.
    const isOptimal = source.optimal && isFilled(o);
    const text = isOptimal ? o : scramble;
    const meta = { ci, cn, e, r, g, n, x, ...(source.optimal && !isOptimal && { nonOptimal: true }) };
    return (isText(text) && parseWcaPoolRowParts(normalizeScrambleText(text), meta)) || [];
  });
  // Done after the checks, so that a broken row cannot push out a good one with the same slot.
  return distinctBySlot(valid);
}

/** Nothing when the server says that no scramble fits. `isAll`: it had fewer than were asked for. */
export async function sampleRows({ apiUrl, fetcher }: RowOrigins, load: RowLoad) {
  const query = buildWcaScrambleQuery(load.wcaEvent, settingsFromWcaPoolSource(load.source), BATCH_SIZE);
  const response = await requestWithTimeout(fetcher, apiUrl(`/v1/wca/scrambles/random?${query}`), {
    signal: load.signal,
  });
  // Kept apart from the errors below: a 404 is a definite answer that is not worth asking for
  // again, while a thrown error stands for a passing failure.
  if (response.status === 404) return undefined;
  if (!response.ok) throw new HttpStatusError(response.status);
  const { scrambles } = asRecord(await response.json());
  // A source without scrambles is announced by 404, so an empty list under a good status counts as
  // a fault.
  if (!Array.isArray(scrambles) || scrambles.length === 0) throw new Error('invalid server answer');
  // Completeness is judged by what the server sent, before rows are dropped: 7 sent and 3 kept is
  // still the whole source, as 7 is less than 50.
  return { rows: toPoolRows(scrambles, load), isAll: scrambles.length < BATCH_SIZE };
}

/**
 * The only difficulty that gets here is the `length` variant, as `needsIndex` sends the others to
 * the index. Length can be told from the scramble itself.
 */
async function listedRows({ loadCompetition }: RowOrigins, { source: { comp, diff }, signal }: RowLoad) {
  const rows = await loadCompetition(comp, signal);
  if (!rows) throw new Error('competition scrambles unavailable');
  // A scramble may count as more than one length, and one match is enough. Without a difficulty
  // filter all rows pass.
  return rows
    .filter((row) => !diff || scrambleLengths(row.eventId, row.scramble).some((length) => diff.steps.includes(length)))
    .map(({ scramble, optimalScramble: o, eventId: e, roundTypeId: r, groupId: g, scrambleNumber: n, isExtra }) => {
      // Uses the server's short names so that `toPoolRows` can check these rows like any others.
      // The name `cn` is added later by `competitionRows`.
      return { scramble, o, ci: comp, e, r, g, n, x: Number(isExtra) };
    });
}

/**
 * Call it only when `needsIndex` holds, since it relies on `diff` being there. A merged filter
 * leaves out the event, so that the answer may span several.
 */
async function indexedRows({ difficulty }: RowOrigins, { source, wcaEvent, signal }: RowLoad) {
  const { variant, stage, colors, steps, merged } = source.diff!;
  const query = {
    ...{ variant, stage, colors, pageSize: INDEX_PAGE_SIZE },
    ...(!merged && { event: wcaEvent }),
    ...(source.compName && { names: [source.compName] }),
  };
  // One request for each step count, side by side. A single missing page fails the whole load,
  // because a partial list would pass for the complete competition.
  const pages = await Promise.all(steps.map((bin) => difficulty.fetchByDifficulty({ ...query, bin }, signal)));
  return pages.flatMap((page) => {
    if (!page) throw new Error('by-difficulty unavailable');
    return page.scrambles;
  });
}

/**
 * Tells whether a source depends on the difficulty index, and with it which of the two loaders
 * serves a competition.
 */
export const needsIndex = ({ mode, diff }: WcaPoolSource): boolean =>
  mode === 'comp' && diff !== undefined && diff.variant !== 'length';

/** In the order in which they were used. */
export async function competitionRows(origins: RowOrigins, load: RowLoad): Promise<WcaPoolRow[]> {
  const { comp, compName, round, group } = load.source;
  const all = await (needsIndex(load.source) ? indexedRows : listedRows)(origins, load);
  // The index is searched by the competition's name, so the id is checked here. An empty round or
  // group lets every one through.
  const chosen = all
    .filter(({ ci, r, g }) => ci === comp && (!round || r === round) && (!group || g === group))
    .map((row) => ({ ...row, cn: compName || comp }));
  // Each slot is parsed once before sorting, not in every comparison. Scrambles numbered 3, 1, 2
  // within a group come out as 1, 2, 3.
  return toPoolRows(chosen, load)
    .map((row) => ({ row, place: parseCompetitionSlotId(row.slot)! }))
    .sort((a, b) => compareCompetitionSlots(a.place, b.place))
    .map(({ row }) => row);
}

/**
 * Maps the timer's events to the names in the examples file; other events find no examples.
 */
const examplePuzzles: Readonly<Record<string, string>> = { '222': '222', pyra: 'pyraminx', skewb: 'skewb' };
const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

/** Some case types and move counts are too rare for random samples to hit; the examples file lists them. */
export function exampleRows(file: unknown, load: RowLoad): WcaPoolRow[] {
  const { event, typeFilter, stepFilter, optimal } = load.source;
  // The file is unchecked data, so each step into it goes through `entryAt` and `listOf`, and a
  // missing part ends as an empty list.
  const puzzle = entryAt(file, 'puzzles', examplePuzzles[event] ?? '');
  let samples: unknown[] = [];
  if (typeFilter) samples = listOf(entryAt(puzzle, 'types', typeFilter));
  else if (stepFilter) {
    const { metric, lo, hi } = stepFilter;
    // Move counts in `htm` may also lie directly under the puzzle; other metrics have no such
    // fallback.
    const bins = entryAt(puzzle, 'metrics', metric, 'bins') ?? (metric === 'htm' && entryAt(puzzle, 'bins'));
    // Both ends count: 3 to 5 reads the lists under "3", "4" and "5".
    samples = integerRange(lo, hi).flatMap((count) => listOf(entryAt(bins, String(count))));
  }
  // A sample is an id, a scramble and an optimal scramble; the id leads to the place it came from.
  // A competition without a listed name is shown by its id. Unlike server rows, a sample without
  // an optimal scramble is skipped for an optimal source, not marked.
  const rows = samples.flatMap((sample) => {
    const [id, scramble, o] = listOf(sample);
    const [ci, e, n, r, g, x] = listOf(entryAt(puzzle, 'idMeta', String(id)));
    const [cn = ci] = listOf(entryAt(puzzle, 'comps', String(ci)));
    return optimal && !isFilled(o) ? [] : { scramble, o, ci, cn, e, r, g, n, x };
  });
  return toPoolRows(rows, load);
}
