const inert = document.implementation.createHTMLDocument();

/** Reads markup into an element of its own, in which nothing loads and nothing runs. */
export function parseHtml(html: string | null | undefined) {
  const holder = inert.createElement('div');
  holder.innerHTML = html ?? '';
  return holder;
}
