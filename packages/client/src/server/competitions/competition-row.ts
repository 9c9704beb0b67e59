/** A competition in the language of the screen. Importing this brings the place tables: do it lazily. */
import type { Language } from '../../base/localized-text.ts';
import { isText } from '../../base/value-checks.ts';
import { countryToIso2 } from '../countries/country-codes.ts';
import { displayCompetitionCity } from '../places/competition-city.ts';
import { formatCompetitionName } from './competition-names.ts';
import { isCompetitionIndexRow } from './index-rows.ts';

export interface CompetitionRow {
  readonly id: string;
  readonly name: string;
  /** For a list that shows the date beside it. */
  readonly displayName: string;
  /** With its year. */
  readonly selectedDisplayName: string;
  readonly city?: string;
  readonly displayCity?: string;
  /** In upper case; empty when unknown, or when there are several. */
  readonly country: string;
  readonly startDate: string;
  readonly endDate: string;
  readonly searchAliases?: readonly string[];
}

export function toCompetitionRow(
  row: unknown,
  namesZh: ReadonlyMap<string, string>,
  language: Language,
): CompetitionRow | undefined {
  if (!isCompetitionIndexRow(row)) return undefined;
  const { id, name, city, start_date: startDate, end_date: endDate } = row;
  const isChinese = language === 'zh';
  const explicitNameZh = namesZh.get(name);
  const country = countryToIso2(row.country).toUpperCase();
  return {
    id,
    name,
    displayName: formatCompetitionName(name, isChinese, { date: startDate, explicitNameZh }),
    selectedDisplayName: formatCompetitionName(name, isChinese, { explicitNameZh }),
    ...(isText(city) && { city, displayCity: displayCompetitionCity(city, isChinese, country) }),
    country,
    startDate,
    endDate: isText(endDate) ? endDate : startDate,
    ...(explicitNameZh && { searchAliases: [explicitNameZh] }),
  };
}
