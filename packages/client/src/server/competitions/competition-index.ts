/** All competitions and their Chinese names, fetched when first wanted and kept while the app runs. */
import type { Language } from '../../base/localized-text.ts';
import { isRecord, isText } from '../../base/value-checks.ts';
import { statsUrl } from '../addresses.ts';
import { platformFetcher, requestJson, requestWithTimeout } from '../request.ts';
import { STATIC_FILE_TIMEOUT_MS, sharedLoad } from '../static-files.ts';
import { formatCompetitionName } from './competition-names.ts';
import type { CompetitionRow } from './competition-row.ts';
import { isCompetitionIndexRow, mergeCompetitionIndexes } from './index-rows.ts';

/**
 * These names serve twice: as the end of the address, and as the labels in the errors of
 * mergeCompetitionIndexes.
 */
const indexFiles = { past: 'all_past_comps.json', upcoming: 'all_upcoming_comps.json' };
const patience = { timeoutMs: STATIC_FILE_TIMEOUT_MS };

/**
 * One unsound row refuses the whole file, as does anything but an array.
 */
const parseIndex = (body: unknown) => (Array.isArray(body) && body.every(isCompetitionIndexRow) ? body : undefined);

const loadIndexFile = (file: string) =>
  requestJson(platformFetcher, statsUrl(`/stats/${file}`), parseIndex, patience).catch((cause) => {
    // Whatever went wrong, callers see this one message; the reason stays in cause.
    throw new Error('competition indexes unavailable', { cause });
  });

/**
 * Both files are needed: if either fails, the whole load rejects.
 */
export const loadCompetitionIndex = sharedLoad(async () => {
  const [past, upcoming] = await Promise.all([loadIndexFile(indexFiles.past), loadIndexFile(indexFiles.upcoming)]);
  return mergeCompetitionIndexes(past, upcoming, indexFiles);
});

/** By English name; empty until they have arrived. */
let namesZh: ReadonlyMap<string, string> = new Map();

/**
 * Besides returning the map, this puts it in namesZh, where localizeCompetitionName can read it
 * without waiting.
 */
export const loadCompetitionNamesZh = sharedLoad(async () => {
  const response = await requestWithTimeout(platformFetcher, statsUrl('/stats/comp_names_zh.json'), patience);
  if (!response.ok) throw new Error('competition translations unavailable');
  const body: unknown = await response.json();
  if (!isRecord(body)) throw new Error('invalid competition translations');
  // An entry whose value is not text is dropped alone, and the rest are kept.
  namesZh = new Map(Object.entries(body).filter((entry): entry is [string, string] => isText(entry[1])));
  return namesZh;
});

/**
 * Rejects when the index fails, but not when the translations do. The row module is imported here
 * because it brings the place tables with it.
 */
export async function loadCompetitions(language: Language): Promise<CompetitionRow[]> {
  const [index, names, { toCompetitionRow }] = await Promise.all([
    loadCompetitionIndex(),
    loadCompetitionNamesZh().catch(() => new Map<string, string>()), // English names serve as well
    import('./competition-row.ts'),
  ]);
  // The empty array makes flatMap drop a row that could not be converted.
  return index.flatMap((row) => toCompetitionRow(row, names, language) ?? []);
}

/**
 * Until the translations have arrived, Chinese readers get the name passed in. No date is given,
 * so the year stays: "2024年河畔赛" becomes "河畔赛2024".
 */
export const localizeCompetitionName = (_id: string, name: string, language: Language): string =>
  formatCompetitionName(name, language === 'zh', { explicitNameZh: namesZh.get(name) });
