/** The six continents by which the WCA keeps records, and their countries. */
import type { LocalizedText } from '../../base/localized-text.ts';

/**
 * The Continent type is derived from this list, and the ByContinent tables must then have an entry
 * for each code.
 */
export const CONTINENTS = ['AF', 'AS', 'EU', 'NA', 'OC', 'SA'] as const;
export type Continent = (typeof CONTINENTS)[number];
type ByContinent<Value> = Readonly<Record<Continent, Value>>;

/** Only in capitals: "af", "na" and "sa" are countries. */
export const isContinentCode = (text: string): text is Continent => CONTINENTS.includes(text as Continent);

export const CONTINENT_NAMES: ByContinent<LocalizedText> = {
  AF: { en: 'Africa', zh: '非洲' },
  AS: { en: 'Asia', zh: '亚洲' },
  EU: { en: 'Europe', zh: '欧洲' },
  NA: { en: 'North America', zh: '北美洲' },
  OC: { en: 'Oceania', zh: '大洋洲' },
  SA: { en: 'South America', zh: '南美洲' },
};

/**
 * Must name all the continents: groupByContinent walks this list, and the countries of one left
 * out would vanish from its result.
 */
const CONTINENT_DISPLAY_ORDER: readonly Continent[] = ['AS', 'EU', 'NA', 'SA', 'OC', 'AF'];

export const CONTINENTAL_RECORD_NAMES: ByContinent<string> = {
  AF: 'AfR',
  AS: 'AsR',
  EU: 'ER',
  NA: 'NAR',
  OC: 'OcR',
  SA: 'SAR',
};

/**
 * Joins the lines with one space and splits at each space, so codes('AF AM', 'OM') gives AF, AM
 * and OM. A doubled space or one at the end of a line would add an empty code.
 */
const codes = (...lines: string[]) => lines.join(' ').split(' ');

export const CONTINENT_COUNTRIES: ByContinent<readonly string[]> = {
  AF: codes(
    'DZ AO BJ BW BF BI CM CV CF TD KM CG CD CI DJ EG GQ ER ET GA GM GH GN GW KE LS LR LY MG MW',
    'ML MR MU MA MZ NA NE NG RW ST SN SC SL SO ZA SS SD SZ TZ TG TN UG ZM ZW RE',
  ),
  AS: codes(
    'AF AM AZ BH BD BT BN KH CN CY GE IN ID IR IQ IL JP JO KZ KP KR KW KG LA LB MY MV MN MM NP',
    'OM PK PH QA SA SG LK SY TW TJ TH TL TR TM AE UZ VN YE HK MO PS',
  ),
  EU: codes(
    'AL AD AT BY BE BA BG HR CZ DK EE FI FR DE GR HU IS IE IT XK LV LI LT LU MT MD MC ME NL MK',
    'NO PL PT RO RU SM RS SK SI ES SE CH UA GB VA',
  ),
  NA: codes('AG BS BB BZ CA CR CU DM DO SV GD GT HT HN JM MX NI PA KN LC VC TT US PR'),
  OC: codes('AU FJ KI MH FM NR NZ PW PG WS SB TO TV VU NC PF'),
  SA: codes('AR BO BR CL CO EC GY PY PE SR UY VE'),
};

/**
 * The reverse of the table above. A code listed under two continents would end up with the later
 * one.
 */
const continents = new Map(
  CONTINENTS.flatMap((continent) => CONTINENT_COUNTRIES[continent].map((code) => [code, continent])),
);

/**
 * Takes either case, so "cn" gives AS. The text is read as a country: "NA" gives AF, not North
 * America.
 */
export const continentOfCountry = (iso2: string): Continent | undefined => continents.get(iso2.toUpperCase());

/**
 * US, CN and FR come back as AS with CN, EU with FR, then NA with US. Within a group the given
 * order and spelling remain; codes of no known continent are dropped, and so are empty groups.
 */
export const groupByContinent = (iso2s: readonly string[]): { continent: Continent; iso2s: string[] }[] =>
  CONTINENT_DISPLAY_ORDER.map((continent) => ({
    continent,
    iso2s: iso2s.filter((code) => continentOfCountry(code) === continent),
  })).filter((group) => group.iso2s.length > 0);
