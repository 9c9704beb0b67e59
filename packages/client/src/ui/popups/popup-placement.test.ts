/*
 * Checks the placement arithmetic with plain numbers, without a page. Each case changes a few
 * fields of one usual request and compares only the figures it names.
 */
import { expect, test } from 'vitest';
import { clampBetween, type PopupRequest, placePopup, popoverMargin } from './popup-placement.ts';

const phone = { left: 0, top: 0, right: 390, bottom: 800 };
const trigger = (top: number, left = 100) => ({ top, bottom: top + 44, left, right: left + 60 });

// Second case: the anchor ends at 746 and the view, less its margin, at 792, so 792 - 746 - 6
// leaves 40 below. Above there are 702 - 6 - 8 = 688, so all 200 fit and the top is 702 - 6 - 200
// = 496.
test.each<[what: string, Partial<PopupRequest>, expected: object]>([
  ['below when it fits', { anchor: trigger(100) }, { left: 100, top: 150, maxHeight: 200 }],
  ['above when only that has room', { anchor: trigger(702) }, { top: 496, maxHeight: 200 }],
  ['below when it fits, though there is more room above', { anchor: trigger(492) }, { top: 542, maxHeight: 200 }],
  ['taller than both rooms: the larger one', { anchor: trigger(500), height: 900 }, { top: 8, maxHeight: 486 }],
  ['the same room twice: below', { anchor: trigger(378), height: 900 }, { top: 428, maxHeight: 364 }],
  ['wider than the screen', { anchor: trigger(100), width: 600 }, { left: 8, maxWidth: 374 }],
  ['no further than the right edge', { anchor: trigger(100, 320) }, { left: 202 }],
  ['right edges meet', { anchor: trigger(100, 300), align: 'end' }, { left: 180 }],
  ['text under text', { anchor: trigger(100), shift: 12 }, { left: 88 }],
  ['above a bar at the bottom', { anchor: trigger(500), bottomInset: 60, height: 900 }, { top: 8 }],
  ['above a keyboard', { anchor: trigger(300), view: { ...phone, bottom: 420 } }, { top: 94, maxHeight: 200 }],
])('%s', (_, request, expected) => {
  const usual = { view: phone, anchor: trigger(100), width: 180, height: 200, gap: 6, align: 'start' } as const;
  expect(placePopup({ ...usual, ...request })).toMatchObject(expected);
});

// With bounds 10 and 3, the value 5 is first cut to 3 and then raised to 10. A box of 20 gives a
// margin of 20 / 4 = 5, one of 400 stops at 8.
test('bounds that cross leave the lower one', () => {
  expect([clampBetween(5, 10, 3), clampBetween(5, 0, 3)]).toEqual([10, 3]);
  expect([popoverMargin(20), popoverMargin(400)]).toEqual([5, 8]);
});
