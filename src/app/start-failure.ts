import { LocalStorageService } from '~/core/build/local-storage.service';
import { Language } from '~/core/texts/language';

// The texts can't be loaded yet when this shows.
const lines: Record<string, string> = {
  [Language.English]: 'The client could not start',
  [Language.Russian]: 'Не удалось запустить клиент',
};

/** One clear line in place of an empty page. */
export function showStartFailure(failure: unknown) {
  console.error(failure);
  const text = lines[LocalStorageService.getLanguage() ?? Language.English] ?? lines[Language.English];
  const line = document.createElement('p');
  line.className = 'start-failure';
  line.setAttribute('role', 'alert');
  line.textContent = failure instanceof Error ? `${text}: ${failure.message}` : text;
  document.body.replaceChildren(line);
}
