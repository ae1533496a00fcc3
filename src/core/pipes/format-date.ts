import { type DateInput, dateOf } from './date-of';

/** What turns an American pattern into a language's own. */
const habits: Record<string, [american: RegExp, own: string][] | undefined> = {
  ru: [
    [/\bhh:mm ?a/gi, 'HH:mm'],
    [/\bh:mm ?a/gi, 'H:mm'],
    [/\bMM?[-/]DD?[-/](Y+)/g, 'DD.MM.$1'],
    [/\bMM?\/DD?(,|$)/g, 'DD.MM$1'],
    [/\b(MMMM?) D[Do]?\b(?:,( YYYY))?/g, 'D $1$2'],
    [/\bdddd (?=D)/g, 'dddd, '],
    [/\bddd\b/g, 'dd'],
  ],
};

/** Takes the pattern for English, and writes the date as the readers of the chosen language would. */
export function formatDate(value: DateInput, pattern: string) {
  const date = dateOf(value);
  if (!date) return '';
  const changes = habits[date.locale()] ?? [];
  return date.format(changes.reduce((changed, [american, own]) => changed.replace(american, own), pattern));
}
