// Adds or changes a text in both languages: node scripts/text.mjs LOGIN.SIGN_IN "Sign in" "Войти"
import { readFileSync, renameSync, writeFileSync } from 'node:fs';

const [key, en, ru] = process.argv.slice(2);
if (!key || en === undefined || ru === undefined) {
  console.error('Usage: node scripts/text.mjs KEY "English text" "Русский текст"');
  process.exit(1);
}
write('en', en);
write('ru', ru);

function write(language, text) {
  const file = new URL(`../public/assets/i18n/${language}-orvane.json`, import.meta.url);
  const texts = JSON.parse(readFileSync(file, 'utf8'));
  const path = key.split('.');
  const last = path.pop();
  path.reduce((group, name) => (group[name] ??= {}), texts)[last] = text;
  const draft = new URL(`${file.href}.${process.pid}`);
  writeFileSync(draft, `${JSON.stringify(sorted(texts), null, 2)}\n`);
  renameSync(draft, file);
}

function sorted(value) {
  if (typeof value !== 'object') return value;
  return Object.fromEntries(
    Object.keys(value)
      .sort()
      .map(name => [name, sorted(value[name])]),
  );
}
