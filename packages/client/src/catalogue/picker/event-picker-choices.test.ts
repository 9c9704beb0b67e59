/*
 * Checks what the picker offers when training types are moved out of the menu, and which entry
 * then counts as chosen. `all` has both options off, and each case turns on what it needs.
 */
import { expect, test } from 'vitest';
import { TIMER_EVENTS } from '../timer-events.ts';
import { pickerChoices, pickerGroupsIn } from './event-picker-choices.ts';

const groups = pickerGroupsIn('en');
const all = { groups, splitTypes: false, combineScrambleTypes: false };
const idsOf = (choices: ReturnType<typeof pickerChoices>) =>
  choices.groups.flatMap(({ items }) => items.map(({ id }) => id));

test('training types leave the menu for the list beside it', () => {
  const choices = pickerChoices({ ...all, selectedEvent: 'oll', splitTypes: true });
  expect(idsOf(choices)).toHaveLength(TIMER_EVENTS.length - 17);
  expect(choices).toMatchObject({ highlighted: '333', item: { id: '333' }, type: 'oll', typeLabel: 'OLL' });
  // The 17 types that left the menu, and the 3x3x3 itself at the head under the name WCA.
  expect(choices.types).toHaveLength(18);
  expect(choices.types[0]).toEqual({ value: '333', label: 'WCA' });

  expect(pickerChoices({ ...all, selectedEvent: '333bf', splitTypes: true })).toMatchObject({
    item: undefined,
    types: [],
  });
  // Without a 3x3x3 entry the list would have nothing to stand beside, so the types stay in the
  // menu.
  const noCube = [{ id: 'll', items: [{ id: 'oll', label: 'OLL' }] }];
  expect(idsOf(pickerChoices({ ...all, groups: noCube, selectedEvent: 'oll', splitTypes: true }))).toEqual(['oll']);
});

test('the training types of the 2x2x2 count as that puzzle', () => {
  const choices = pickerChoices({ ...all, selectedEvent: 'eg2', splitTypes: true, combineScrambleTypes: true });
  expect(idsOf(choices)).not.toContain('eg1');
  expect(choices).toMatchObject({ highlighted: '222', types: [] });
  // A group that loses its last entry is dropped as a whole.
  const training = [{ id: 'll', items: [{ id: 'eg1', label: 'EG-1' }] }];
  expect(pickerChoices({ ...all, groups: training, selectedEvent: 'eg1', combineScrambleTypes: true }).groups).toEqual(
    [],
  );
});
