import { createContext, useCallback, useContext } from 'react';
import type { Language } from '../base/localized-text.ts';

/** The language of the charts and tables below; they are shown in places that know no other. */
export const ChartLanguageContext = createContext<Language>('en');

/** Picks the member of the charts' language: a text, or a list of texts. */
export function useChartLocalize(): <Words>(pair: Readonly<Record<Language, Words>>) => Words {
  const language = useContext(ChartLanguageContext);
  return useCallback((pair) => pair[language], [language]);
}
