/** Focuses the next enabled field after `input`. Skips radio buttons that can't be reached with the Tab key. */
export function focusNextField(input: HTMLInputElement, container: HTMLElement) {
  const fields = [...container.querySelectorAll<HTMLInputElement>(':is(input, textarea):enabled')];
  fields
    .slice(fields.indexOf(input) + 1)
    .find(({ tabIndex }) => tabIndex >= 0)
    ?.focus();
}
