/*
 * Holds the event catalogue, the picker rows and the official id maps to one another, so that an
 * event added in one place and forgotten in another fails here.
 */
import { expect, test } from 'vitest';
import { TIMER_EVENT_PICKER_GROUPS } from './picker/event-picker-rows.ts';
import {
  eventCubeOrder,
  getTimerEvent,
  is3x3NonFmcEvent,
  is3x3SightedEvent,
  scrambleTypeOfEvent,
  TIMER_EVENTS,
  TRAINING_EVENT_IDS,
  timerEventName,
} from './timer-events.ts';
import { fromWcaEventId, isWcaEventId, toWcaEventId, WCA_EVENT_IDS } from './wca-event-ids.ts';

test('the picker shows every event once, with a picture or a label', () => {
  const items = TIMER_EVENT_PICKER_GROUPS.flatMap((group) => group.items);
  expect(TIMER_EVENT_PICKER_GROUPS[0]?.items).toHaveLength(19);
  // Comparing sorted lists, not sets, also catches an event that is shown twice.
  expect(items.map((item) => item.id).sort()).toEqual(TIMER_EVENTS.map((event) => event.id).sort());
  // The two negations are equal when an item has both an icon and a label, or neither; either case
  // fails.
  expect(items.filter((item) => !item.iconClass === !item.textLabel)).toEqual([]);
  expect(Object.fromEntries(items.map((item) => [item.id, item.iconClass]))).toMatchObject({
    '333bld': 'event-333bf',
    '333ni': 'event-333bf',
    '333mr': 'unofficial-333_mirror_blocks',
    mega: 'event-minx',
    fto: 'unofficial-fto',
  });
});

test('ids tell names, cube orders and scramble types', () => {
  expect(() => getTimerEvent('3x3')).toThrow('Unknown timer event: 3x3');
  expect([timerEventName('pyra', 'zh'), timerEventName('pyra', 'en')]).toEqual(['金字塔', 'Pyra']);
  expect(['333mbld', 'sphere', 'eg2', 'pyra', 'constructor'].map(eventCubeOrder)).toEqual([
    undefined,
    3,
    2,
    undefined,
    undefined,
  ]);
  // Three `cfop` rows and sixteen `ll` rows.
  expect(TRAINING_EVENT_IDS.size).toBe(19);
  expect([is3x3SightedEvent('333oh'), is3x3SightedEvent('333ni'), is3x3NonFmcEvent('333fm')]).toEqual([
    true,
    false,
    false,
  ]);
  // `eg1` is a training event, yet has no 3x3x3 scramble type, so it stays its own puzzle.
  expect([scrambleTypeOfEvent('zbls'), scrambleTypeOfEvent('eg1')]).toEqual([
    { puzzle: '333', scrambleType: 'zbls' },
    { puzzle: 'eg1' },
  ]);
});

test('official ids map both ways', () => {
  expect(['333bf', '333bld', 'minx', '333', '666bf'].map(fromWcaEventId)).toEqual([
    '333bld',
    '333bld',
    'mega',
    '333',
    undefined,
  ]);
  // `333ni` and `333mr` share `333`, so nineteen app ids give seventeen official ones.
  expect([toWcaEventId('666bld'), toWcaEventId('333ni'), new Set(WCA_EVENT_IDS.values()).size]).toEqual([
    undefined,
    '333',
    17,
  ]);
  expect([isWcaEventId('333bld'), isWcaEventId('333bf'), isWcaEventId(333)]).toEqual([false, true, false]);
});
