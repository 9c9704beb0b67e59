/** How a country's flag is drawn: by the flag set, as a picture of our own, or as a mark that stands for many. */
import chineseTaipei from './chinese-taipei.svg';
import { countryToIso2, MULTI_REGION_CODES } from './country-codes.ts';

export type FlagKind = { kind: 'img'; src: string; alt: string } | { kind: 'span'; className: string; label: string };

export function flagKind(country: string): FlagKind {
  const region = countryToIso2(country);
  const box = (className: string, label = region): FlagKind => ({ kind: 'span', className, label });
  if (region === 'tw') return { kind: 'img', src: chineseTaipei, alt: 'Chinese Taipei' };
  if (region === 'xw') return box('flag-multi flag-multi-world');
  if (MULTI_REGION_CODES.has(region)) return box('flag-multi flag-multi-continent');
  return region ? box(`fi fi-${region}`) : box('flag-multi', country.trim().toLowerCase());
}
