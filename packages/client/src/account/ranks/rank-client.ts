/** Asks where a result would stand among the official ones. Nothing here fails: without an answer there is no rank. */
import { asRecord, isFiniteNumber, isText } from '../../base/value-checks.ts';
import { type Fetcher, requestJson } from '../../server/request.ts';
import { wcaRankEventId } from './ranked-events.ts';

export type ResultType = 'single' | 'average';

export interface Standing {
  readonly rank: number;
  readonly total: number;
}

export interface WcaRankResult {
  readonly world: Standing;
  readonly national?: Standing | undefined;
  readonly continental?: Standing | undefined;
  readonly country?: string | undefined;
  readonly continent?: string | undefined;
}

export interface RankBatchItem {
  readonly event: string;
  /** In centiseconds. */
  readonly value: number;
  readonly type: ResultType;
  readonly country?: string | undefined;
}

const FRESH_MS = 60_000;

/**
 * Without a finite rank there is no standing; a missing total becomes 0 and does not spoil the
 * rank.
 */
function parseStanding(value: unknown): Standing | undefined {
  const { rank, total } = asRecord(value);
  return isFiniteNumber(rank) ? { rank, total: isFiniteNumber(total) ? total : 0 } : undefined;
}

export function parseWcaRankResult(value: unknown): WcaRankResult | null {
  // The world standing sits at the top level of the reply, the other two in objects of their own.
  // Without it the whole answer is null, even when a national rank came along.
  const world = parseStanding(value);
  if (!world) return null;
  const { national, continental, country, continent } = asRecord(value);
  return {
    world,
    national: parseStanding(national),
    continental: parseStanding(continental),
    country: isText(country) ? country : undefined,
    continent: isText(continent) ? continent : undefined,
  };
}

/** The item as it is sent, and what its answer is kept under; nothing for a result that can have no rank. */
function checked({ event, type, value: exact, country }: RankBatchItem, excludeComp = '') {
  // Rounded before the check and the key: 949.6 and 950.4 both become 950, while 0.4 becomes 0 and
  // is refused.
  const value = Math.round(exact);
  const hasNoAverages = event === '333mbf' || event === '333fm';
  if (!event || !Number.isFinite(value) || value <= 0 || (type === 'average' && hasNoAverages)) return undefined;
  // Upper case lets 'us' and 'US' share an answer. A missing country and '' share one too, since
  // join writes both as nothing.
  const key = [event, type, value, country?.toUpperCase(), excludeComp].join('|');
  return { key, item: { event, type, value, country: country || undefined } };
}

type WcaQuery = [event: string, value: number, type: ResultType, country?: string | undefined, excludeComp?: string];

const checkedQuery = (...[event, value, type, country, excludeComp]: WcaQuery) =>
  checked({ event, value, type, country }, excludeComp);

export function createRankClient({ apiUrl, fetcher }: { apiUrl: (path: string) => string; fetcher: Fetcher }) {
  const cache = new Map<string, { answer: WcaRankResult | null; until: number }>();
  // Keys that a batch has asked for and not yet settled. Single fetches neither add to it nor look
  // at it.
  const inFlight = new Set<string>();

  const keep = (key: string, answer: WcaRankResult | null) => cache.set(key, { answer, until: Date.now() + FRESH_MS });

  // Drops an entry once its time is up; an unknown key counts as expired at 0. A null is a kept
  // answer and undefined means that nothing is kept, so callers must compare with undefined and
  // not test for truth.
  function fresh(key: string): WcaRankResult | null | undefined {
    if (Date.now() >= (cache.get(key)?.until ?? 0)) cache.delete(key);
    return cache.get(key)?.answer;
  }

  async function fetchRankForWca(...asked: WcaQuery): Promise<WcaRankResult | null> {
    const query = checkedQuery(...asked);
    if (!query) return null;
    const known = fresh(query.key);
    if (known !== undefined) return known;
    const [event, , type, country, excludeComp] = asked;
    const fields = new URLSearchParams({ v: '2', event, type, centis: String(query.item.value) });
    if (country) fields.set('country', country);
    if (excludeComp) fields.set('exclude_comp', excludeComp);
    try {
      const answer = await requestJson(fetcher, apiUrl(`/v1/wca/rank-for?${fields}`), parseWcaRankResult);
      // A null answer is kept as well. A failed request skips this, so the next call asks again.
      keep(query.key, answer);
      return answer;
    } catch {
      return null;
    }
  }

  async function prefetchRanksForWca(items: readonly RankBatchItem[], excludeComp?: string): Promise<void> {
    const batch = items.flatMap((item) => {
      const query = checked(item, excludeComp);
      // Adding the key right after this check also removes doubles within one batch: 950 and 950.2
      // share a key, and only the first is sent.
      if (!query || fresh(query.key) !== undefined || inFlight.has(query.key)) return [];
      inFlight.add(query.key);
      return [query];
    });
    if (batch.length === 0) return;
    try {
      const { results } = await requestJson(fetcher, apiUrl('/v1/wca/rank-for-batch'), asRecord, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ excludeComp, items: batch.map(({ item }) => item) }),
      });
      const answers = Array.isArray(results) ? results : [];
      // Answers are matched by position, so results must come in the order of the items sent. An
      // item without one is parsed from undefined and kept as null until it expires.
      for (const [place, { key }] of batch.entries()) keep(key, parseWcaRankResult(answers[place]));
    } catch {
      // Nothing is kept, so whoever wants one of these ranks asks again.
    } finally {
      // Released after a failure too, or these ranks could not be prefetched again.
      for (const { key } of batch) inFlight.delete(key);
    }
  }

  return {
    fetchRankForWca,
    prefetchRanksForWca,
    // A timer event without official results becomes '', which the check refuses, so the answer is
    // null without a request.
    fetchRankFor: (timerEvent: string, centis: number, type: ResultType, country?: string) =>
      fetchRankForWca(wcaRankEventId(timerEvent) ?? '', centis, type, country),
    /** `null`: it is known to have no rank; `undefined`: it is not known. */
    getCachedRankForWca(...asked: WcaQuery): WcaRankResult | null | undefined {
      const query = checkedQuery(...asked);
      return query ? fresh(query.key) : null;
    },
  };
}

export type RankClient = ReturnType<typeof createRankClient>;
