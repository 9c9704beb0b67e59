/** Every text a person reads exists in both languages. */
export type Language = 'en' | 'zh';

export interface LocalizedText {
  readonly en: string;
  readonly zh: string;
}

/** Picks the text of the language in use; screens receive it ready bound. */
export type Localize = (text: LocalizedText) => string;

export const localizer =
  (language: Language): Localize =>
  (text) =>
    text[language];
