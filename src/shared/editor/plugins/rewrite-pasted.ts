import { Fragment, type Node, Slice } from 'prosemirror-model';

type Rewrite = (text: Node) => Fragment;

/** A paragraph or a heading: not code, nor the text of a link or a card. */
export function isRunningText({ type }: Node) {
  return type.inlineContent && !!type.contentMatch.matchType(type.schema.nodes['hyperlink']);
}

/** Replaces each running text of pasted content, at any depth. */
export function rewritePasted({ content, openStart, openEnd }: Slice, rewrite: Rewrite) {
  return new Slice(rewriteAll(content, rewrite), openStart, openEnd);
}

function rewriteAll(content: Fragment, rewrite: Rewrite): Fragment {
  const nodes = content.content.flatMap((node, index) => {
    if (node.isText) return rewrite(node).content;
    if (!isRunningText(node)) return node.inlineContent ? node : node.copy(rewriteAll(node.content, rewrite));
    const parts = splitAtBlocks(node, rewriteAll(node.content, rewrite));
    // An empty part stays at either end, where the pasted content may be open and a list item needs its paragraph.
    const isAtEnd = (part: number) =>
      (!index && !part) || (index === content.childCount - 1 && part === parts.length - 1);
    return parts.filter((part, at) => parts.length === 1 || part.childCount || isAtEnd(at));
  });
  return Fragment.fromArray(nodes);
}

function splitAtBlocks(paragraph: Node, content: Fragment) {
  const parts: Node[] = [];
  let start = 0;
  content.forEach((node, offset) => {
    if (node.isInline) return;
    parts.push(paragraph.copy(content.cut(start, offset)), node);
    start = offset + node.nodeSize;
  });
  return [...parts, paragraph.copy(content.cut(start))];
}
