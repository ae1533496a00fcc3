import type { Attrs, NodeSpec } from 'prosemirror-model';

/** A node whose attributes are those of its element, in the order of `defaults`. `selector` begins with the tag. */
export function elementNode(selector: string, defaults: Attrs, spec: NodeSpec = {}): NodeSpec {
  const [tag] = selector.split(/[.[]/);
  const read = (element: HTMLElement) =>
    Object.fromEntries(Object.keys(defaults).map(name => [name, element.getAttribute(name)]));
  return {
    attrs: withDefaults(defaults),
    // A blank that ends a link's text, or a label, parts it from the next word.
    parseDOM: [{ tag: selector, getAttrs: read, preserveWhitespace: spec.content === 'text*' || undefined }],
    toDOM: ({ attrs }) => (spec.content ? [tag, attrs, 0] : [tag, attrs]),
    ...spec,
  };
}

export function withDefaults(defaults: Attrs) {
  return Object.fromEntries(Object.entries(defaults).map(([name, value]) => [name, { default: value }]));
}

/** Of the properties that have a value; null when none has. */
export function styleText(properties: Record<string, string | null>) {
  const declarations = Object.entries(properties).flatMap(([name, value]) => (value ? `${name}: ${value};` : []));
  return declarations.join(' ') || null;
}

/** With a capital: the engine hands "style" to the browser, which rewrites the text and moves it to the end. */
export function styleAttribute(text: string | null) {
  return { Style: text };
}
