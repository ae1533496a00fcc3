import { Plugin, Selection } from 'prosemirror-state';
import { INSERTED } from '~/shared/editor/commands/insert-commands';

/** Editor plugin that places the cursor after inserted pictures, videos and cards. */
export function createCursorPlacementPlugin() {
  return new Plugin({
    appendTransaction(transactions, _, { tr, schema }) {
      const insertion = transactions.find(transaction => transaction.getMeta(INSERTED));
      if (!insertion) return null;
      let [start, end] = [0, 0];
      insertion.mapping.maps.at(-1)!.forEach((_from, _to, newStart, newEnd) => ([start, end] = [newStart, newEnd]));

      // If no text follows, add an empty paragraph for the cursor.
      const { parent, nodeAfter } = tr.doc.resolve(end);
      if (!parent.inlineContent && (!nodeAfter || nodeAfter.isAtom)) tr.insert(end, schema.node('paragraph'));
      tr.setSelection(Selection.near(tr.doc.resolve(end)));

      // Remove the line in front of the inserted content if it is empty.
      const line = tr.doc.resolve(start);
      const isLineEmpty = line.parent.isTextblock && !line.parent.childCount;
      if (isLineEmpty && line.node(-1).canReplace(line.index(-1), line.indexAfter(-1))) {
        tr.delete(line.before(), line.after());
      }
      return tr.scrollIntoView();
    },
  });
}
