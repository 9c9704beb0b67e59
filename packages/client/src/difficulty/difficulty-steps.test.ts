/*
 * Checks how stored settings become a spec that can be drawn. `wish` sends a partial settings
 * object through the normaliser and the resolver, `fitDifficultySpec` fits the result to the
 * stage, and the outcome is mostly compared as a spec key. The other tests cover the allowed steps
 * and the order of slot names, which stored slot numbers point into.
 */
import { expect, test } from 'vitest';
import { integerRange } from '../base/number-ranges.ts';
import { STAGE_INFOS } from '../puzzles/stages/stage-info.ts';
import { normalizeGenDiffSettings } from '../records/settings/generated-difficulty-settings.ts';
import { allowedDifficultySteps, difficultySlotLabels, fitDifficultySpec } from './difficulty-steps.ts';
import { difficultySpecKey, resolveGenDiffSpec } from './generated-difficulty.ts';

/**
 * `stored` is spread last, so a case can switch `genDiffOn` off.
 */
const wish = (stored: object, event = '333') =>
  resolveGenDiffSpec(event, normalizeGenDiffSettings({ genDiffOn: true, ...stored }));

// The first row has a gap: draws reach 8, the list adds 10, and 9 is left out.
test.each([
  ['std/xcross', 6, 'best', 10, [...integerRange(0, 8), 10]],
  ['std/cross', 4, 'best', 8, integerRange(0, 8)],
  ['std/xxcross', 6, 'best', 11, integerRange(0, 10)],
  ['pseudo/pseudo_xcross', 1, 'fixed', 10, integerRange(0, 9)],
  ['222/block222', 1, 'fixed', 8, integerRange(0, 8)],
  ['222/block222', 1, 'best', 7, integerRange(0, 7)],
] as const)('%s with %i colours, %s slot', (stage, colours, mode, god, allowed) => {
  expect(allowedDifficultySteps(stage, colours, mode)).toEqual({ god, allowed });
});

// In the fourth row 9 is as far from 8 as from 10 and goes to the lower, while 400 comes down to
// 10. In the third, slot 4 is past the last of four slots and becomes the best slot.
test.each([
  [{ genDiffStage: 'xcross', genDiffColors: 'Y', genDiffSlot: 2 }, 'std/xcross|Y|2|7.8'],
  [{ genDiffStage: 'xcross', genDiffColors: 'yw', genDiffSlot: 2 }, 'std/xcross|WY|best|7.8'],
  [{ genDiffStage: 'xcross', genDiffColors: 'Y', genDiffSlot: 4, genDiffSteps: [10] }, 'std/xcross|Y|best|9.9'],
  [{ genDiffStage: 'xcross', genDiffSteps: [9, 400] }, 'std/xcross|BGORWY|best|8.10'],
  [{ genDiffColors: 'Y', genDiffSlot: 2 }, 'std/cross|Y|0|4.6'],
])('stored %j is served as %s', (stored, key) => {
  expect(difficultySpecKey(fitDifficultySpec(wish(stored)!)?.spec)).toBe(key);
});

test('what the dialog stores needs no fitting, so solves name the difficulty that they were drawn for', () => {
  for (const key of Object.keys(STAGE_INFOS))
    for (const genDiffSlot of [-1, 3]) {
      const [genDiffVariant, genDiffStage] = key.split('/');
      const spec = wish({ genDiffVariant, genDiffStage, genDiffSlot, genDiffColors: 'W', genDiffSteps: [4, 5] })!;
      // Variant and stage are compared with the key itself, so a normaliser that replaced a known
      // stage would fail here.
      expect(fitDifficultySpec(spec)?.spec).toEqual({ ...spec, variant: genDiffVariant, stage: genDiffStage });
    }
  expect([wish({}, '222'), wish({ genDiffOn: false })]).toEqual([undefined, undefined]);
});

test('slots are named in their stored order', () => {
  expect(difficultySlotLabels('std', 'xxcross', 3).join(' ')).toBe('FR+FL FL+BL BL+BR FR+BR FR+BL FL+BR');
  expect(difficultySlotLabels('std', 'xcross', 1).join(' ')).toBe('FU BU FD BD');
});
