/*
 * Both icon maps are joined and checked for missing keys and for path text spoilt by a failed
 * calculation.
 */
import { expect, test } from 'vitest';
import { NATIVE_PUZZLES } from '../native-puzzles.ts';
import { TIMER_EVENT_PICKER_GROUPS } from '../picker/event-picker-rows.ts';
import { EVENT_ICONS } from './event-pictures.ts';
import { SIDE_ICONS } from './side-pictures.ts';

test('every picture key of the picker and every cut puzzle has a drawing, and no drawing has a hole', () => {
  const drawings = new Map([...EVENT_ICONS, ...SIDE_ICONS]);
  // Picker items without an icon class add nothing to the list.
  const keys = [
    ...TIMER_EVENT_PICKER_GROUPS.flatMap(({ items }) => items.flatMap(({ iconClass }) => iconClass ?? [])),
    ...Object.keys(NATIVE_PUZZLES).map((id) => `puzzle-${id}`),
  ];
  // Comparing lists instead of counts makes a failure name the missing keys.
  expect(keys.filter((key) => !drawings.has(key))).toEqual([]);
  expect([...drawings].filter(([, svg]) => /NaN|undefined/.test(svg))).toEqual([]);
});
