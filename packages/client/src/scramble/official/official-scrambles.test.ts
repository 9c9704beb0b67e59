/*
 * Checks the path of an official scramble from stored settings to display: settings become a query
 * and a source key, answers are parsed into rows, and rows become records, slot ids, labels and
 * sorted lists. The inputs are mostly untidy on purpose, so the expected values record how each
 * step normalizes, falls back or refuses. Difficulty cases share `filtered` and row cases share
 * `place`, each overriding a few fields, so changing either constant shifts the meaning of many
 * cases at once.
 */
import { describe, expect, test } from 'vitest';
import { stageLabel } from '../../difficulty/difficulty-labels.ts';
import { normalizeColorKey } from '../../records/settings/color-subsets.ts';
import { parseCompetitionScrambleRows } from '../../server/competitions/scramble-rows.ts';
import { searchCompetitions } from './competition-search.ts';
import {
  compareCompetitionSlots,
  competitionSlotLabel,
  listCompetitionRoundsAndGroups,
  parseCompetitionSlotId,
} from './competition-slots.ts';
import { buildWcaDifficultyModel, rangeMarks, reconcileWcaDifficultySettings } from './official-difficulty-model.ts';
import { buildByDifficultyQuery, buildWcaScrambleQuery } from './official-queries.ts';
import { wcaSourceKey } from './official-request.ts';
import {
  parseByDifficultyResponse,
  parseStoredCompetitionScramble,
  parseWcaPoolRow,
  parseWcaPoolRowParts,
  poolRowToCompetitionScramble,
} from './official-rows.ts';

/**
 * Untidy on purpose: the queries below send it as 3,5,7, so the repeated 3, the negative, the
 * fraction and 501 are dropped and the rest is sorted.
 */
const filtered = { wcaDifficultyOn: true, wcaDiffSteps: [7, 3, 3, -1, 2.5, 501, 5] };

describe('queries', () => {
  // Each row holds event, settings, options and the expected end of the query. Swapped dates come
  // out in order, and a start date without date mode is not sent. A difficulty filter takes the
  // place of `optimal=1`; where the filter is not usable, as for 222 or for the cross in an
  // unindexed competition, the query falls back to `optimal=1` for events that have it.
  test.each([
    ['333', {}, {}, 'optimal=1'],
    [
      '444',
      { wcaScrambleMode: 'date', wcaDateFrom: '2024-05-01', wcaDateTo: '2023-01-01' },
      {},
      'from=2023-01-01&to=2024-05-01',
    ],
    ['222', { wcaDateFrom: '2024-05-01', ...filtered }, {}, 'optimal=1'],
    ['333bf', { ...filtered, wcaDiffColors: 'ywz' }, {}, 'variant=std&stage=cross&colors=WY&steps=3,5,7&family=1'],
    [
      '333mbf',
      { ...filtered, wcaDiffVariant: 'block', wcaDiffStage: 'f2b' },
      {},
      'variant=123x2&stage=f2b&colors=BGORWY&steps=3,5,7',
    ],
    [
      '333',
      { ...filtered, wcaDiffVariant: 'length', wcaDiffStage: 'length', wcaDiffMerged: false },
      { competitionUnindexed: true },
      'variant=length&stage=length&colors=BGORWY&steps=3,5,7',
    ],
    ['333', filtered, { competitionUnindexed: true }, 'optimal=1'],
    ['333', { ...filtered, wcaDiffVariant: 'lbl', wcaDiffStage: 'second_layer' }, {}, 'optimal=1'],
  ])('%s with %j and %j', (event, settings, options, query) => {
    // Decoded so that the table can show lists such as 3,5,7 with plain commas.
    expect(decodeURIComponent(`${buildWcaScrambleQuery(event, settings, 50, options)}`)).toBe(
      `event=${event}&count=50&${query}`,
    );
  });

  // Zero is falsy, so a truthiness check on the bin would lose it. The names travel as one value,
  // joined by a line break (%0A).
  test('zero moves is a difficulty too', () => {
    const query = buildByDifficultyQuery({ variant: 'std', stage: 'cross', colors: 'W', bin: 0, names: ['A', 'B'] });
    expect(`${query}`).toBe('variant=std&stage=cross&colors=W&bin=0&names=A%0AB');
  });

  // The competition's name is display text: renaming it must not make the same source look like a
  // new one.
  test('the key of a source ignores what only names it', () => {
    const key = wcaSourceKey('333bld', '333bf', { wcaComp: 'Lake2026', wcaCompName: 'Lake', wcaRound: 'f' });
    // The entries are the base key, itself a JSON string, then the optimal flag, then the
    // difficulty identity, here that of no filter.
    expect(JSON.parse(key!)).toEqual(['["c","333bld","333bf","Lake2026","f",""]', 0, '[0,"","","",[],0,0]']);
    expect(wcaSourceKey('ivy', undefined, {})).toBeUndefined();
  });
});

describe('the difficulty dialog', () => {
  const ranged = (min: number, max: number) => ({ variants: { std: { data: { cross: { BGORWY: { min, max } } } } } });
  // The sets differ in their bounds so that the result shows which were used: 333 spans 4 to 11,
  // joining wca_333 (from 4) with wca_333ft (to 11), while 333mbf gets 0 to 8 from wca.
  const distribution = { sets: { wca: ranged(0, 8), wca_333: ranged(4, 9), wca_333ft: ranged(5, 11) } };

  // Columns: event, catalogue, stored steps, range offered, range selected. Stored steps are cut
  // to the offer, so 2 to 9 within 4 to 11 gives 4 to 9, while 20 to 25 misses it and selects the
  // whole. Without a usable distribution the offer is 0 to 14, and without steps 4 to 6 is
  // selected.
  test.each([
    ['333', {}, [], [0, 14], [4, 6]],
    ['333', { distribution }, [20, 25], [4, 11], [4, 11]],
    ['333', { distribution }, [2, 9], [4, 11], [4, 9]],
    ['333mbf', { distribution }, [2, 9], [0, 8], [2, 8]],
    ['333', { distribution: { sets: { wca: 'garbage' } } }, [3], [0, 14], [3, 3]],
  ])('row %#', (event, catalog, wcaDiffSteps, range, selected) => {
    const { stepMin, stepMax, selectedRange } = buildWcaDifficultyModel(event, { wcaDiffSteps }, catalog);
    expect([[stepMin, stepMax], selectedRange]).toEqual([range, selected]);
  });

  // This layout has no cross, so the choice moves to eoline. The steps 3,5,7 become the unbroken
  // run 3 to 7, and the colours, already in normal form, are left out of the patch.
  test('offers what the index holds, and moves the stored choice into it', () => {
    const layout = { variants: { eoline: { eoline: {} }, '222': { block222: {} } } };
    const settings = { ...filtered, wcaDiffColors: 'WY' };
    const model = buildWcaDifficultyModel('333bf', settings, { layout }, 'unindexed');
    expect(model).toMatchObject({ variantOptions: ['eo', 'block'], stageOptions: ['eoline'], locked: true });
    expect(reconcileWcaDifficultySettings(settings, model)).toEqual({
      wcaDiffVariant: 'eoline',
      wcaDiffStage: 'eoline',
      wcaDiffSteps: [3, 4, 5, 6, 7],
    });
  });

  test('its marks, colours and labels', () => {
    // Marks stand every five from the start, and the end is added even right beside the last one:
    // 39, then 40.
    expect(rangeMarks(4, 40)).toEqual([4, 9, 14, 19, 24, 29, 34, 39, 40]);
    // Colour letters are accepted in either case and put in a fixed order; an unusable key falls
    // back to all six colours.
    expect(['RGB', 'robg', 7].map(normalizeColorKey)).toEqual(['BGORWY', 'BGOR', 'BGORWY']);
    expect(['pseudo_xcross_pseudo_pair', 'eo_other'].map((id) => stageLabel(id, false))).toEqual([
      'XCross',
      'eo_other',
    ]);
  });
});

describe('rows', () => {
  // A valid row that the cases below spoil one field at a time. The blank `cn` is deliberate: the
  // competition's id then serves as its name.
  const place = { ci: 'Lake2026', cn: ' ', e: '333', r: '1', g: '', n: 2, x: 1 };

  // The slot lists competition, event, round, group, extra flag and number, so `x: 1, n: 2` ends
  // in `1,2`.
  test('a scramble for feet, which a merged pool serves, becomes a record like any other', () => {
    const row = parseWcaPoolRowParts('R U', { ...place, e: '333ft' })!;
    expect(row.slot).toBe('["Lake2026","333ft","1","",1,2]');
    expect(poolRowToCompetitionScramble(row)).toMatchObject({
      ...parseCompetitionSlotId(row.slot),
      eventId: '333ft',
      scramble: 'R U',
    });
    // Conversion throws for an event it can't take, whereas the parsers answer bad input with
    // undefined.
    expect(() => poolRowToCompetitionScramble(parseWcaPoolRowParts('R', { ...place, e: 'magic' })!)).toThrow(
      'invalid official WCA row',
    );
  });

  // Each fault alone must sink the row in both parsers, whether its fields come split or together
  // with the scramble.
  test.each([{ g: 'ABCD' }, { n: 0 }, { n: 1000 }, { r: '10' }, { e: '333OH' }, { x: 2 }, { ci: '../x' }])(
    '%j is refused',
    (fault) => {
      expect(parseWcaPoolRowParts('R', { ...place, ...fault })).toBeUndefined();
      expect(parseWcaPoolRow({ scramble: 'R', ...place, ...fault }, '333')).toBeUndefined();
    },
  );

  // The extra flag has to be a number, not `true`, and none of the six entries may be missing.
  test.each(['["A","333","1","",true,2]', '["A","333","1","",1]', 'random|333|', '{}'])('%s is no slot id', (text) => {
    expect(parseCompetitionSlotId(text)).toBeUndefined();
  });

  // With shortest scrambles wanted, `o` wins over the used scramble. The 222 row has no `o`, so
  // the used one is served with `nonOptimal` set, its curly apostrophe straightened and its end
  // trimmed. Reading the stored record back also checks the wanted 222 type: it passes for `ls`
  // and is refused for `cll`.
  test('without the shortest form the used one is served, marked so also after storing', () => {
    expect(parseWcaPoolRow({ ...place, scramble: 'R R', o: 'R2' }, '333', true)).toMatchObject({ scramble: 'R2' });
    const record = parseWcaPoolRow({ ...place, e: '222', scramble: 'R U R\u2019 ' }, '222', true);
    expect(record).toMatchObject({ scramble: "R U R'", competitionName: 'Lake2026', nonOptimal: true });
    expect(parseStoredCompetitionScramble(record, '222', { scramble222Type: 'ls' })).toEqual(record);
    expect(parseStoredCompetitionScramble(record, '222', { scramble222Type: 'cll' })).toBeUndefined();
  });

  // A partly read answer would pass for a complete one, so the parsers return undefined instead of
  // skipping the bad row.
  test('one bad row discards a whole answer', () => {
    const page = (...scrambles: unknown[]) => parseByDifficultyResponse({ total: 2, page: 1, pageSize: 9, scrambles });
    expect([page({ ...place, scramble: 'R' })?.scrambles.length, page({ ...place, scramble: 'R' }, null)]).toEqual([
      1,
      undefined,
    ]);
    const row = { event_id: '333', round_type_id: 'f', group_id: 'A', scramble: 'R', scramble_num: 1, is_extra: 0 };
    expect(parseCompetitionScrambleRows([{ ...row, optimal_scramble: null }])).toMatchObject([{ isExtra: false }]);
    expect(parseCompetitionScrambleRows([row, { ...row, is_extra: 'no' }])).toBeUndefined();
  });

  // Rounds sort by their place in the competition, not by letter: h, 1, f. Shorter group names
  // come first, so B precedes AA, and extras follow the numbered scrambles of their group. An
  // empty group is left out of the label.
  test('stand in the order of the competition', () => {
    const rows = (
      [
        ['f', '', 3, false],
        ['1', 'AA', 1, false],
        ['1', 'B', 1, true],
        ['1', 'B', 2, false],
        ['h', 'A', 1, false],
      ] as const
    ).map(([roundTypeId, groupId, scrambleNumber, isExtra]) => ({
      eventId: '333',
      roundTypeId,
      groupId,
      scrambleNumber,
      isExtra,
    }));
    const labels = rows
      .toSorted(compareCompetitionSlots)
      .map((row) => competitionSlotLabel(row.roundTypeId, row.groupId, row.scrambleNumber, row.isExtra));
    expect(labels).toEqual(['Q,A,1', 'R1,B,2', 'R1,B,E1', 'R1,AA,1', 'Fi,3']);
    // The groups are those of round 1 alone, so A from round h is missing.
    expect(listCompetitionRoundsAndGroups(rows, '333', '1')).toEqual({
      rounds: ['h', '1', 'f'],
      groups: ['B', 'AA'],
      hasEvent: true,
    });
  });
});

// Names match in Chinese too, newest first. For "lake" the match on name or id precedes the later
// competition that matches by its city, and a blank query finds nothing.
test.each([
  ['asian2016', ['Asian2016']],
  ['亚洲', ['Asian2024', 'Asian2016']],
  ['lake', ['Lake2020', 'Asian2024']],
  [' ', []],
])('searching competitions for "%s"', (query, ids) => {
  const competitions = [
    { id: 'Asian2016', name: 'Asian Championship 2016', startDate: '2016-10-01' },
    { id: 'Asian2024', name: 'Asian Championship 2024', city: 'Lakeside', startDate: '2024-11-01' },
    { id: 'Lake2020', name: 'Lake Open 2020' },
  ];
  expect(searchCompetitions(query, competitions).map(({ id }) => id)).toEqual(ids);
});
