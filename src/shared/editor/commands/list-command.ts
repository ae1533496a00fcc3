import { autoJoin } from 'prosemirror-commands';
import type { Node, NodeType } from 'prosemirror-model';
import { wrapRangeInList } from 'prosemirror-schema-list';
import {
  AllSelection,
  type Command,
  type EditorState,
  type Selection,
  TextSelection,
  type Transaction,
} from 'prosemirror-state';
import { liftTarget } from 'prosemirror-transform';
import type { EditorCommand } from './editor-command';

export class ListCommand implements EditorCommand {
  constructor(readonly name: string) {}

  isActive({ selection: { $from } }: EditorState) {
    let depth = $from.depth;
    while (depth && !$from.node(depth).isTextblock) depth--;
    return [depth - 2, depth - 3].some(above => above > 0 && $from.node(above).type.name === this.name);
  }

  apply(): Command {
    return (state, dispatch, view) => {
      const selection = narrow(state);
      if (selection) dispatch?.(state.tr.setSelection(selection));
      if (!view) return false;

      const type = view.state.schema.nodes[this.name];
      if (!this.isActive(view.state) || !liesIn(view.state.selection, type)) {
        return autoJoin(wrapIn(type), [this.name])(view.state, dispatch);
      }
      dispatch?.(liftOutOfLists(view.state.tr));
      return true;
    };
  }
}

/** A selection that begins at the very end of a paragraph isn't meant to take that paragraph. */
function narrow({ doc, selection }: EditorState) {
  if (selection.empty || !selection.$from.nodeBefore) return null;
  let from = selection.from + 1;
  while (from < selection.to && !doc.resolve(from).nodeAfter?.isText) from++;
  return TextSelection.between(doc.resolve(from), selection.$to);
}

function liesIn({ $from, to }: Selection, type: NodeType) {
  for (let depth = $from.depth; depth > 0; depth--) {
    if ($from.node(depth).type === type) return to <= $from.after(depth);
  }
  return false;
}

function wrapIn(type: NodeType): Command {
  return ({ tr, selection, doc }, dispatch) => {
    if (!liesIn(selection, type)) liftOutOfLists(tr);
    if (selection.from === 0 && selection.to === doc.content.size) tr.setSelection(new AllSelection(tr.doc));
    const { $from, $to } = tr.selection;
    const range = $from.blockRange($to, holdsBlocks);
    const isWrapped = !!range && wrapRangeInList(tr, range, type);
    if (tr.docChanged) dispatch?.(tr.scrollIntoView());
    return isWrapped;
  };
}

function liftOutOfLists(tr: Transaction) {
  const { from, to } = tr.selection;
  tr.doc.nodesBetween(from, to, (node, position, parent) => {
    if (!node.isTextblock || parent?.type.name !== 'list_item') return;
    const range = tr.doc.resolve(tr.mapping.map(position + 1)).blockRange();
    const target = range && liftTarget(range);
    if (range && target !== null) tr.lift(range, target);
  });
  return tr;
}

/** The cursor may stand deeper than its paragraph: in the text of a link. */
function holdsBlocks(node: Node) {
  return !node.inlineContent;
}
