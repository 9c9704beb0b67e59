/** The events that have official results to be ranked among, the two retired ones included. */
import type { LocalizedText } from '../../base/localized-text.ts';
import { toWcaStyleEventId } from '../../catalogue/wca-event-ids.ts';

/**
 * Doubles as the list of what can be ranked: wcaRankEventId accepts only ids that are keys here,
 * so adding or removing an entry changes what is asked for and not just what is shown.
 */
export const WCA_EVENT_SHORT_NAMES: ReadonlyMap<string, LocalizedText> = new Map([
  ['333', { en: '3×3', zh: '三阶' }],
  ['222', { en: '2×2', zh: '二阶' }],
  ['444', { en: '4×4', zh: '四阶' }],
  ['555', { en: '5×5', zh: '五阶' }],
  ['666', { en: '6×6', zh: '六阶' }],
  ['777', { en: '7×7', zh: '七阶' }],
  ['333bf', { en: '3BLD', zh: '三盲' }],
  ['444bf', { en: '4BLD', zh: '四盲' }],
  ['555bf', { en: '5BLD', zh: '五盲' }],
  ['333mbf', { en: 'MBLD', zh: '多盲' }],
  ['333oh', { en: 'OH', zh: '单手' }],
  ['333fm', { en: 'FMC', zh: '最少步' }],
  ['minx', { en: 'Mega', zh: '五魔' }],
  ['pyram', { en: 'Pyra', zh: '金字塔' }],
  ['clock', { en: 'Clock', zh: '魔表' }],
  ['skewb', { en: 'Skewb', zh: '斜转' }],
  ['sq1', { en: 'SQ1', zh: 'SQ1' }],
  ['magic', { en: 'Magic', zh: '八板' }],
  ['mmagic', { en: 'M.Magic', zh: '十二板' }],
]);

/**
 * Replacing '333ni' first lets it share the ranks of '333bld', and both end as '333bf'. An event
 * such as '333mr' matches no key and gives undefined.
 */
export function wcaRankEventId(timerEvent: string): string | undefined {
  const id = toWcaStyleEventId(timerEvent === '333ni' ? '333bld' : timerEvent);
  return WCA_EVENT_SHORT_NAMES.has(id) ? id : undefined;
}
