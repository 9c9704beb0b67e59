/** Finds the event of a Quarnel group, from its scramble type or else from the name that its owner gave it. */
import { isText } from '../../base/value-checks.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import { QUARNEL_TYPE_ALIASES } from './quarnel-types.ts';
import { type EventMatch, matchOf } from './staged-sessions.ts';

export function matchQuarnelScrType(type: unknown): EventMatch {
  if (!isText(type)) return matchOf(undefined);
  const key = type.toLowerCase().replace(/[\s_-]/g, '');
  // The second try drops every x, so "3x3" is also looked up as "33". The whole key goes first, as
  // an x may belong to the name.
  return matchOf(QUARNEL_TYPE_ALIASES.get(key) ?? QUARNEL_TYPE_ALIASES.get(key.replaceAll('x', '')));
}

/**
 * These replace `\b`, which takes an underscore for part of a word; here it separates words. The
 * patterns know lower case only, so names must be lowered before the test.
 */
const [START, END, GAP] = ['(?:^|[^a-z0-9])', '(?:$|[^a-z0-9])', '[ _-]'];

/**
 * At least one separator has to stand between the words: "pyraminx duo" and "pyraminx-duo" fit,
 * "pyraminxduo" doesn't.
 */
const inARow = (...words: string[]) => `${START}${words.join('[^a-z0-9]+')}${END}`;
/**
 * Gaps may be absent, and both forms of x and plus are taken: "3x3+skewb", "3 × 3 ＋ skewb". The
 * Chinese form has no word bounds, so it also fits in the middle of a text.
 */
const cubePlus = (english: string, chinese: string) =>
  `${START}${['3', '[x×]', '3', '[+＋]', english].join(`${GAP}*`)}${END}|三阶${GAP}*[+＋]${GAP}*${chinese}`;

/** Names of several words, one of which alone would mean another puzzle. The first that fits wins. */
const namePatterns = (
  [
    ['pyraminx_duo', inARow('pyraminx', 'duo')],
    ['dinoskewb', inARow('dino', 'skewb')],
    ['quadx', inARow('quad', 'x')],
    ['dinoocta', inARow('dino', 'octa')],
    ['radiocrystal', inARow('radio', 'crystal')],
    ['heliskewb', `${inARow('helicopter', 'skewb')}|直升机斜转`],
    ['icosababyface', `${inARow('deep', 'cut', 'icosahedron')}|深切角转二十面体`],
    ['fto5', `${START}5(?:${GAP}+layer|\\s*[x×]\\s*5)${GAP}+fto${END}|五阶${GAP}*fto`],
    ['hyperx', inARow('hyper', 'x')],
    ['latticex', inARow('lattice', 'x')],
    ['masterbrilic', inARow('master', 'brilic')],
    ['masterftov2', inARow('fto', 'v2')],
    ['octahedron4', `\\b4\\s*[x×]\\s*4${GAP}+octahedron\\b`],
    ['cube3dino', cubePlus('dino', '恐龙')],
    ['cube3skewb', cubePlus('skewb', '斜转')],
    ['cube3heli', cubePlus('helicopter', '直升机')],
  ] satisfies [TimerEventId, string][]
).map(([event, pattern]) => ({ event, pattern: new RegExp(pattern) }));

/**
 * Tries the whole name, then the patterns of several words, then each word alone. The patterns
 * must come before the single words: "3x3 + Skewb fun" would otherwise stop at "3x3" and become a
 * plain cube.
 */
export function matchEventByName(name: unknown): EventMatch {
  const whole = matchQuarnelScrType(name);
  if (whole.matched || !isText(name)) return whole;
  const lowered = name.toLowerCase();
  const named = namePatterns.find(({ pattern }) => pattern.test(lowered));
  if (named) return matchOf(named.event);
  // A name without Latin letters or digits makes `match` return null, hence the empty list. If no
  // word fits, the unmatched result of the whole name is returned.
  return (lowered.match(/[a-z0-9]+/g) ?? []).map(matchQuarnelScrType).find(({ matched }) => matched) ?? whole;
}
