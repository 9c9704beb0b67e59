/*
 * Checks, mostly through tables of examples, how the names of countries, people, competitions and
 * cities are turned into what is shown. Where a name has a Chinese and an English form, a row
 * usually holds both, so a change to one language cannot quietly alter the other.
 */
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { formatCompetitionName } from './competitions/competition-names.ts';
import { countryToIso2, wcaCountryNamesByIso2 } from './countries/country-codes.ts';
import { CountryFlag } from './countries/country-flag.tsx';
import { formatRoomPlayerName } from './person-names.ts';
import { cleanCityName, displayCompetitionCity } from './places/competition-city.ts';

test('countries have their codes, and codes their first spelling', () => {
  const names = [' US ', 'USA', 'Cote d_Ivoire', 'zz', 'Multiple Countries (Asia)', 'Narnia', 'constructor'];
  // Two letters pass as a code even if no country has them, as "zz" does, while longer texts must
  // be in the WCA's table. A name for several countries gives "", just as an unknown one does.
  expect(names.map(countryToIso2)).toEqual(['us', 'us', 'ci', 'zz', '', '', '']);
  const spellings = wcaCountryNamesByIso2();
  expect(spellings.size).toBe(198);
  expect(['us', 'kr', 'xk', 'tw'].map((code) => spellings.get(code))).toEqual([
    'United States',
    'Korea',
    'XK',
    'Chinese Taipei',
  ]);
});

// The markup is compared as text, so the order of the attributes counts. A name without a code of
// its own is still read out, in lower case, but an empty one leaves a bare span.
test.each([
  ['Germany', 'class="fi fi-de" role="img" aria-label="de"'],
  ['Taiwan', 'alt="Chinese Taipei"'],
  ['XW', 'flag-multi-world'],
  ['xa', 'flag-multi-continent'],
  ['Multiple Countries (Europe)', 'class="flag-multi" role="img" aria-label="multiple countries (europe)"'],
  ['', '<span class="flag-multi"></span>'],
])('the flag of "%s"', (country, markup) => {
  expect(renderToStaticMarkup(<CountryFlag iso2={country} />)).toContain(markup);
});

// The counter "(2)" is cut off before the name is split and put back afterwards, or it would be
// taken for the local script. Without a WCA ID the name stays as typed. Chinese in the middle of a
// name does not count, and an unclosed parenthesis is kept.
test.each([
  ['Ana Lima (安娜)', 'id', 'Ana Lima', '安娜'],
  ['Ana Lima (安娜) (2)', 'id', 'Ana Lima (2)', '安娜 (2)'],
  ['Ana Lima (安娜) (2)', undefined, 'Ana Lima (安娜) (2)', 'Ana Lima (安娜) (2)'],
  ['A (安) B (y) C', 'id', 'A B C', 'A B C'],
  [' Tom (Jr ', 'id', 'Tom (Jr', 'Tom (Jr'],
])('the person %s', (name, wcaId, en, zh) => {
  expect([formatRoomPlayerName({ name, wcaId }, 'en'), formatRoomPlayerName({ name, wcaId }, 'zh')]).toEqual([en, zh]);
});

// A year goes only if it is the date's own: 2023 stays beside a date in 2024. Without a date, the
// Chinese name carries its year at the end, after a space where Latin letters come before it.
test.each([
  ['WCA Riverton Championship 2025', undefined, '2025-07-01', 'Riverton Championship'],
  ['Newcastle WCA Showcase 2024', undefined, undefined, 'Newcastle Showcase 2024'],
  ['Lakeside Open 2023', undefined, '2024-01-06', 'Lakeside Open 2023'],
  ['2024 Lakeside Open 2024', undefined, '2024-01-01', 'Lakeside Open'],
  ['2024', undefined, '2024-01-01', '2024'],
  ['x', '2024年河畔魔方公开赛', '2024-03-09', '河畔公开赛'],
  ['x', '2024 WCA 河畔公开赛', undefined, '河畔公开赛2024'],
  ['x', '2024WCA河畔公开赛', undefined, '河畔公开赛2024'],
  ['x', '2025年河畔Open', undefined, '河畔Open 2025'],
])('the competition %s, %s', (name, explicitNameZh, date, shown) => {
  expect(formatCompetitionName(name, true, { explicitNameZh, date })).toBe(shown);
});

// The number goes before the word "City", so "MAPLE CITY 3" loses both, but "Maple 3 City" keeps
// its 3. "City" alone survives, because a space must come before the word.
test.each([
  ['Old Town (Maple City), County', 'Maple City'],
  ['A (B) (C)', 'C'],
  ['Hilltop (东区)', 'Hilltop (东区)'],
  ['MAPLE CITY 3', 'MAPLE'],
  ['Maple 3 City', 'Maple 3'],
  ['Riverton2', 'Riverton2'],
  ['City', 'City'],
])('cleaning %s', (city, cleaned) => expect(cleanCityName(city)).toBe(cleaned));

// Suzhou shows what a province changes: alone it is 宿州, with Jiangsu it is 苏州. In English, the
// part behind the comma goes only if the city itself is in the English table, so "San Jose,
// Georgia" stays whole.
test.each([
  ['Taizhou, Zhejiang', 'CN', '台州, 浙江', 'Taizhou'],
  ['Suzhou', 'CN', '宿州', 'Suzhou'],
  ['Suzhou, Jiangsu Province', 'CN', '苏州, 江苏', 'Suzhou'],
  ["Xi'an, Shaanxi", 'CN', '西安, 陕西', "Xi'an"],
  ['Singapore', 'CN', 'Singapore', 'Singapore'],
  ['Kowloon, Hong Kong', 'HK', 'Kowloon, 香港', 'Kowloon, Hong Kong'],
  ['Taipei City', 'TW', '台北市', 'Taipei'],
  ['Seattle,Washington', 'us', '西雅图, 华盛顿', 'Seattle'],
  ['Boston, Massachusetts', 'US', '波士顿, 马萨诸塞州', 'Boston'],
  ['Kraków', 'PL', '克拉科夫', 'Kraków'],
  ['Warszawa', 'PL', '华沙', 'Warszawa'],
  ['Keelung', 'TW', '基隆市', 'Keelung'],
  ['Hagåtña, Guam', 'US', 'Hagåtña, 关岛', 'Hagåtña, Guam'],
  ['San Jose, Georgia', 'US', '圣何塞, 佐治亚州', 'San Jose, Georgia'],
  ['Sydney (AU)', 'AU', '悉尼', 'Sydney (AU)'],
  ['Tokyo', '', '东京', 'Tokyo'],
  ['Multiple cities, Hong Kong, and Taiwan', 'XA', '多地, 香港, 及中国台湾', 'Multiple cities'],
  ['수원시', 'KR', '水原市', '수원시'],
  ['서울', 'KR', '서울', '서울'],
  [' , ', 'US', ' , ', ' , '],
])('the city %s in %s', (city, country, zh, en) => {
  expect([displayCompetitionCity(city, true, country), displayCompetitionCity(city, false, country)]).toEqual([zh, en]);
});
