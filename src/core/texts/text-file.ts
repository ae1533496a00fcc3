/** Where a language's texts are. */
export function textFile(language: string, instanceName: string) {
  return `assets/i18n/${language}-${instanceName}.json`;
}
