/** Every text a person reads exists in both languages. */
export type Language = 'en' | 'zh';

export interface LocalizedText {
  readonly en: string;
  readonly zh: string;
}

/** Picks the member of one language: mostly a text, but also a list of texts. */
export type Localize = <Words>(pair: Readonly<Record<Language, Words>>) => Words;

export const localizer =
  (language: Language): Localize =>
  (pair) =>
    pair[language];
