/** Where the browser keeps the person's choice. */
export const languageKey = 'orvane_language';

export enum Language {
  English = 'en',
  Russian = 'ru',
}
