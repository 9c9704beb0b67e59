import { createContext, useContext } from 'react';
import { type Language, type Localize, localizer } from '../base/localized-text.ts';

/** The language of the charts and tables below; they are shown in places that know no other. */
export const ChartLanguageContext = createContext<Language>('en');

export const useChartLocalize = (): Localize => localizer(useContext(ChartLanguageContext));
