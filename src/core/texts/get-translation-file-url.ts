/** Returns the URL of the file with a language's texts. */
export function getTranslationFileUrl(language: string, instanceName: string) {
  return `assets/i18n/${language}-${instanceName}.json`;
}
