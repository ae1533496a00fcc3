import type { NodeSpec } from 'prosemirror-model';
import { elementNode, withDefaults } from './element-specs';

// Isolating: at the edge of what is pasted, only the text would arrive otherwise.
const inlineText = { inline: true, group: 'inline', content: 'text*', marks: '', isolating: true };
const link = { ...inlineText, draggable: true };
const fileDefaults = { class: 'file module-link', target: '_blank', href: null, type: null };

export const fileLinkNodes: Record<string, NodeSpec> = {
  file: elementNode('a.file', fileDefaults, { ...link, atom: true }),
  fileSpan: elementNode('span.file', fileDefaults, { ...link, atom: true }),
};

export const userTagNodes: Record<string, NodeSpec> = {
  userTag: {
    ...inlineText,
    content: 'tagText',
    attrs: withDefaults({ clazz: 'user-tag', userId: null, uuid: null }),
    parseDOM: [
      {
        tag: 'span.user-tag',
        getAttrs: element => ({
          clazz: element.getAttribute('class'),
          userId: element.getAttribute('userid'),
          uuid: element.getAttribute('uuid'),
        }),
      },
    ],
    // Stored texts are searched for "userid" with "class" right after it.
    toDOM: ({ attrs: { userId, clazz, uuid } }) => ['span', { userid: userId, class: clazz, uuid }, 0],
  },
  tagText: {
    ...inlineText,
    parseDOM: [{ tag: 'span', context: 'userTag/', preserveWhitespace: true }],
    toDOM: () => ['span', 0],
  },
};

export const linkNodes: Record<string, NodeSpec> = {
  hyperlink: elementNode('a.ext-link', { class: 'ext-link', target: '_blank', href: null }, link),
  materialLink: elementNode('a.material', { class: 'module-link material', target: '_blank', href: null }, link),
  quizLink: elementNode('a.quiz', { class: 'module-link quiz', target: '_blank', href: null }, link),
};
