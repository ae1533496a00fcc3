// The demonstration instance has the product's texts under a name of its own.
import { readFileSync, writeFileSync } from 'node:fs';

export function writeDemoTexts() {
  for (const language of ['en', 'ru']) {
    const texts = readFileSync(fileOf(language, 'orvane'), 'utf8');
    writeFileSync(fileOf(language, 'demo'), texts.replaceAll('Orvane', 'Orvane Demo'));
  }
}

function fileOf(language, instance) {
  return new URL(`../public/assets/i18n/${language}-${instance}.json`, import.meta.url);
}
