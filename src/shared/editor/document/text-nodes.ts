import type { Attrs, NodeSpec } from 'prosemirror-model';
import { elementNode, styleAttribute, styleText, withDefaults } from './element-specs';

const indentStep = 40;
const levels = [1, 2, 3, 4, 5, 6];

export const textNodes: Record<string, NodeSpec> = {
  doc: { content: 'block+' },
  text: { group: 'inline' },
  paragraph: {
    content: 'inline*',
    group: 'block',
    attrs: withDefaults({ align: null, indent: null }),
    parseDOM: [{ tag: 'p', getAttrs: readLayout }],
    toDOM: ({ attrs }) => ['p', writeLayout(attrs), 0],
  },
  blockquote: {
    content: 'block+',
    group: 'block',
    defining: true,
    attrs: withDefaults({ indent: null }),
    parseDOM: [{ tag: 'blockquote', getAttrs: readLayout }],
    toDOM: ({ attrs }) => ['blockquote', writeLayout(attrs), 0],
  },
  horizontal_rule: elementNode('hr', {}, { group: 'block' }),
  heading: {
    content: 'inline*',
    group: 'block',
    defining: true,
    attrs: withDefaults({ level: 1, align: null, indent: null }),
    parseDOM: levels.map(level => ({ tag: `h${level}`, getAttrs: element => ({ level, ...readLayout(element) }) })),
    toDOM: ({ attrs }) => [`h${attrs['level']}`, writeLayout(attrs), 0],
  },
  hard_break: elementNode('br', {}, { inline: true, group: 'inline', selectable: false, leafText: () => '\n' }),
  code_block: {
    content: 'text*',
    group: 'block',
    code: true,
    defining: true,
    marks: '',
    parseDOM: [{ tag: 'pre', preserveWhitespace: 'full' }],
    toDOM: () => ['pre', ['code', 0]],
  },
  list_item: elementNode('li', {}, { content: 'paragraph block*', defining: true }),
  ordered_list: {
    content: 'list_item+',
    group: 'block',
    attrs: withDefaults({ order: 1 }),
    parseDOM: [{ tag: 'ol', getAttrs: element => ({ order: (element as HTMLOListElement).start }) }],
    toDOM: ({ attrs: { order } }) => ['ol', { start: order === 1 ? null : order }, 0],
  },
  bullet_list: elementNode('ul', {}, { content: 'list_item+', group: 'block' }),
};

function readLayout(element: HTMLElement) {
  const align = element.getAttribute('align') || element.style.textAlign;
  const indent = parseInt(element.dataset['indent'] ?? '', 10);
  // The attribute's text goes into a style, where more than a word could be any declaration.
  return { align: /^[a-z-]+$/i.test(align) ? align : null, indent: indent > 0 ? indent : null };
}

function writeLayout({ align, indent }: Attrs) {
  const style = styleText({
    'text-align': align === 'left' ? null : align,
    'margin-left': indent ? `${indent * indentStep}px` : null,
  });
  return { ...styleAttribute(style), 'data-indent': indent };
}
