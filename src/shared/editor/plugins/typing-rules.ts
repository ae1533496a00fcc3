import {
  InputRule,
  ellipsis,
  emDash,
  inputRules,
  smartQuotes,
  textblockTypeInputRule,
  wrappingInputRule,
} from 'prosemirror-inputrules';
import type { MarkType } from 'prosemirror-model';
import { EditorSchema } from '../document/editor-schema';

const { blockquote, bullet_list, code_block, heading, ordered_list } = EditorSchema.nodes;
const { em, strong } = EditorSchema.marks;

export function createAutoFormatRules() {
  return inputRules({
    rules: [
      createMarkdownMarkRule(/(^|\s)(\*\*|__)([^*_]+)\2$/, strong),
      createMarkdownMarkRule(/(^|\s)([*_])([^*_]+)\2$/, em),
      wrappingInputRule(/^\s*>\s$/, blockquote),
      wrappingInputRule(
        /^(\d{1,9})\.\s$/,
        ordered_list,
        ([, number]) => ({ order: +number }),
        ([, number], before) => before.childCount + before.attrs['order'] === +number,
      ),
      wrappingInputRule(/^\s*[-+*]\s$/, bullet_list),
      textblockTypeInputRule(/^```$/, code_block),
      textblockTypeInputRule(/^(#{1,6})\s$/, heading, ([, signs]) => ({ level: signs.length })),
      ...smartQuotes,
      ellipsis,
      emDash,
    ],
  });
}

function createMarkdownMarkRule(pattern: RegExp, type: MarkType) {
  return new InputRule(
    pattern,
    ({ tr, doc }, [, lead, marker, text], start, end) => {
      const opening = start + lead.length;
      const from = opening + marker.length;
      const to = from + text.length;
      // Doesn't format a text that contains a link, because `from` and `to` are only correct for plain text.
      const isPlain = to <= end && doc.textBetween(opening, to) === marker + text;
      if (!isPlain || !doc.resolve(from).parent.type.allowsMarkType(type)) return null;
      return tr.delete(to, end).addMark(from, to, type.create()).delete(opening, from).removeStoredMark(type);
    },
    { inCodeMark: false },
  );
}
