/** Key of the selected language in the browser's local storage. */
export const languageKey = 'orvane_language';

export enum Language {
  English = 'en',
  Russian = 'ru',
}
