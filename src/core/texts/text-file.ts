/** Where a language's texts are. */
export function textFile(language: string, instanceName: string) {
  return `assets/i18n/${language}-${instanceName}.json`;
}

/** Asks the server whether the stored copy still holds: a new version may bring new texts. */
export const textRequest: RequestInit = { cache: 'no-cache' };
