/** The keyboard goes through the inputs in their order. Of a group of radio buttons, only one takes the focus. */
export function focusNextField(input: HTMLInputElement, within: HTMLElement) {
  const fields = [...within.querySelectorAll<HTMLInputElement>(':is(input, textarea):enabled')];
  fields
    .slice(fields.indexOf(input) + 1)
    .find(({ tabIndex }) => tabIndex >= 0)
    ?.focus();
}
