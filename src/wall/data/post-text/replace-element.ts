type Attributes = Record<string, string | number | null | undefined>;

/** Puts a new element around what the old one held. Of its attributes those without a value are left out. */
export function replaceElement(element: Element, tag: string, attributes: Attributes) {
  const next = element.ownerDocument.createElement(tag);
  for (const [name, value] of Object.entries(attributes)) {
    if (value != null) next.setAttribute(name, String(value));
  }
  next.append(...element.childNodes);
  element.replaceWith(next);
}
