/*
 * Pins down the way from a typed text through the ranked search to the one country it means, and
 * what pressing countries and continents does to a list that may hold both.
 */
import { expect, test } from 'vitest';
import { groupByContinent } from './continents.ts';
import { countryMeantBy, toggleContinent, toggleCountry } from './country-choice.ts';
import { countryDisplayName } from './country-names.ts';
import { searchCountries } from './country-search.ts';

/**
 * No result is cut off at 250, since there are fewer countries, so countryMeantBy judges the full
 * list.
 */
const codesFor = (text: string) => searchCountries(text, { limit: 250 }).map(({ iso2 }) => iso2);

test.each([
  ['us', 'us au at by', 'us'],
  ['ch', 'ch td cl cn tw', 'ch'],
  ['中国', 'cn', undefined],
  ['uk', 'gb ua', undefined],
  ['UAE', 'ae', 'ae'],
  [' Fran', 'fr', 'fr'],
  ['an', 'ad', undefined],
  ['constructor', '', undefined],
])('"%s" finds %s first, and means %s', (text, first, meant) => {
  const found = codesFor(text);
  expect(found.slice(0, first.split(' ').length).join(' ')).toBe(first);
  expect(countryMeantBy(text, found)).toBe(meant);
});

test('a country has its settled name, the platform’s, or its code', () => {
  const names = ['tw', 'is', '', 'toString'].map((code) => countryDisplayName(code, false));
  expect(names).toEqual(['Chinese Taipei', 'Iceland', '', 'TOSTRING']);
  expect(countryDisplayName('xw', true)).toBe('全球');
});

test('a continent stands for its countries, and is not taken for the country of the same letters', () => {
  expect(toggleContinent(['fr', 'de', 'us'], 'EU')).toEqual(['us', 'EU']);
  expect(toggleContinent(['NA', 'na'], 'AF')).toEqual(['NA', 'AF']);
  // The continent "SA" gives way to its other countries, while "sa", Saudi Arabia, stays; "br" is
  // left out as the one pressed.
  expect(toggleCountry(['SA', 'sa'], 'br').join(' ')).toBe('sa ar bo cl co ec gy py pe sr uy ve');
  expect(groupByContinent(['fr', 'cn', 'xw', 'us']).map(Object.values).join(' ')).toBe('AS,cn EU,fr NA,us');
});
