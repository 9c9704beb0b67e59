/** The addresses of the web site's pages, in the app's language. */
import type { Language } from '../../base/localized-text.ts';

export const sitePageUrl = (site: string, language: Language, path: string): string =>
  `${site}${language === 'zh' ? '/zh' : ''}${path.startsWith('/') ? '' : '/'}${path}`;

export const siteHomeUrl = (site: string, language: Language): string => site + (language === 'zh' ? '/zh' : '/');

export const accountPageUrl = (site: string, language: Language, view?: 'delete'): string =>
  sitePageUrl(site, language, view ? `/account?view=${view}` : '/account');

export function urlOrNothing(address: string): URL | undefined {
  try {
    return new URL(address);
  } catch {
    return undefined; // `URL.parse` is too new for the phones' web views
  }
}
