/*
 * Checks which rows the menu holds for a context, in which order, and which of them are active or
 * disabled. Each case changes a few fields of a common context and compares ids without their
 * prefix.
 */
import { expect, test } from 'vitest';
import { buildMoreMenuItems, type MoreMenuContext } from './more-menu-actions.ts';

/**
 * An event with neither drills nor the helper, so only the rows that are always visible remain.
 */
const wide: MoreMenuContext = {
  compactViewport: false,
  drillActive: false,
  event: '444',
  fullscreen: false,
  solveCount: 1,
};
const usual = ['marks', 'fullscreen', 'manual-entry', 'replay', 'solver', 'bulk', 'print', 'clear-event'];
/**
 * Keeps the order of `usual`: `withAfter('marks', 'drill')` gives marks, drill, fullscreen and so
 * on.
 */
const withAfter = (first: string, ...added: string[]) => usual.flatMap((id) => (id === first ? [id, ...added] : [id]));

test.each<[Partial<MoreMenuContext>, string[], active: string[], disabled: string[]]>([
  [{}, usual, [], []],
  [{ compactViewport: true, event: '333' }, withAfter('marks', 'stats-mobile', 'language-mobile', 'drill'), [], []],
  [{ event: '333bld', drillActive: true }, withAfter('marks', 'bld-helper'), [], []],
  [{ event: 'pll', drillActive: true, fullscreen: true }, withAfter('marks', 'drill'), ['drill', 'fullscreen'], []],
  [{ solveCount: 0 }, usual, [], ['clear-event']],
])('with %j the menu holds %j', (context, shown, active, disabled) => {
  // No handlers are given, and the rows are still expected: the builder itself does not drop them.
  const items = buildMoreMenuItems({ ...wide, ...context }, 'en', {});
  const ids = (some = items) => some.map(({ id }) => id.replace('more.', ''));
  expect(ids()).toEqual(shown);
  expect(ids(items.filter((item) => item.active))).toEqual(active);
  expect(ids(items.filter((item) => item.disabled))).toEqual(disabled);
});
