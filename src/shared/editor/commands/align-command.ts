import type { Attrs, Node } from 'prosemirror-model';
import type { Command, EditorState, Transaction } from 'prosemirror-state';
import { isMediaWrapper, wrapping } from '../document/media-nodes';
import type { EditorCommand } from './editor-command';

export class AlignCommand implements EditorCommand {
  constructor(readonly name: 'left' | 'center' | 'right' | 'justify') {}

  isActive(state: EditorState) {
    return alignable(state).some(({ node }) => node.attrs['align'] === this.name);
  }

  apply(): Command {
    return (state, dispatch) => {
      const { tr } = state;
      const blocks = alignable(state);
      for (const { node, position } of blocks) {
        const wrap = isMediaWrapper(node) && wrapping(this.name, !!node.attrs['float']);
        setAttributes(tr, position, { align: this.name, ...wrap });
      }
      // A step forgets the marks that were chosen for the next typed text.
      if (tr.docChanged) dispatch?.(tr.setStoredMarks(state.storedMarks));
      return blocks.length > 0;
    };
  }
}

/** Leaves the other attributes, and the node stays selected if it is. */
export function setAttributes(tr: Transaction, position: number, attributes: Attrs) {
  const { attrs } = tr.doc.nodeAt(position)!;
  for (const [name, value] of Object.entries(attributes)) {
    if (attrs[name] !== value) tr.setNodeAttribute(position, name, value);
  }
  return tr;
}

function alignable({ doc, selection }: EditorState) {
  const blocks: { node: Node; position: number }[] = [];
  doc.nodesBetween(selection.from, selection.to, (node, position) => {
    if ('align' in node.attrs) blocks.push({ node, position });
  });
  return blocks;
}
