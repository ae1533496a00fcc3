import type { Slice } from 'prosemirror-model';
import { NodeSelection, Plugin } from 'prosemirror-state';
import type { EditorView } from 'prosemirror-view';
import type { PostPicturesService } from './post-pictures.service';
import { goBelowSelected } from '~/shared/editor/commands/insert-commands';

/** With a picture written out in the text every letter is slow, so a pasted one gets an address of this page. */
export function pastedPicturesPlugin(pictures: PostPicturesService) {
  /** While the HTML comes from here, and its pictures have their uploads. */
  let isTakenIn = false;
  const noteCopied = ({ state }: EditorView) => pictures.noteCopied(JSON.stringify(state.selection.content()));
  return new Plugin({
    props: {
      handleDOMEvents: { copy: noteCopied, cut: noteCopied },
      transformPastedHTML: html => (isTakenIn ? html : pictures.fromHtml(pictures.fromCopy(html))),
      handlePaste(view, { clipboardData }, slice) {
        const files = clipboardData && !isWriting(clipboardData, slice) ? picturesOf(clipboardData) : [];
        // What was refused must not take the place of what is selected.
        if (!files.length) return !slice.size;
        const html = pictures.fromFiles(files);
        isTakenIn = true;
        if (html) view.pasteHTML(html);
        isTakenIn = false;
        return true;
      },
    },
    // At the end of a text what was pasted is selected: the writing goes on below it.
    appendTransaction: (transactions, _, { selection, tr }) =>
      selection instanceof NodeSelection && transactions.some(made => made.getMeta('paste'))
        ? goBelowSelected(tr)
        : null,
  });
}

function picturesOf({ files }: DataTransfer) {
  return [...files].filter(({ type }) => type.startsWith('image/'));
}

/** Programs add a picture of the words that were copied; with a file goes its name. */
function isWriting(clipboard: DataTransfer, { content }: Slice) {
  return !!clipboard.getData('text/html') && !!content.textBetween(0, content.size).trim();
}
