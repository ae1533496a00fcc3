// The demonstration instance has the product's texts under a name of its own.
import { existsSync, readFileSync } from 'node:fs';
import { replaceFile } from './tools.mjs';

export function writeDemoTexts() {
  for (const language of ['en', 'ru']) {
    const texts = readFileSync(fileOf(language, 'orvane'), 'utf8').replaceAll('Orvane', 'Orvane Demo');
    const file = fileOf(language, 'demo');
    if (!existsSync(file) || readFileSync(file, 'utf8') !== texts) replaceFile(file, texts);
  }
}

function fileOf(language, instance) {
  return new URL(`../public/assets/i18n/${language}-${instance}.json`, import.meta.url);
}
