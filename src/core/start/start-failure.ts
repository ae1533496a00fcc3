// The texts can't be loaded yet when this shows.
const lines = {
  en: 'The client could not start.',
  ru: 'Не удалось запустить клиент.',
};

/** One clear line in place of an empty page. */
export function showStartFailure(failure: unknown) {
  console.error(failure);
  const reason = failure instanceof Error ? failure.message : '';
  const line = document.createElement('p');
  line.className = 'start-failure';
  line.setAttribute('role', 'alert');
  line.textContent = `${navigator.language.startsWith('ru') ? lines.ru : lines.en} ${reason}`.trim();
  document.body.replaceChildren(line);
}
