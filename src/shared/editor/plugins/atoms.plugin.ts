import { NodeSelection, Plugin } from 'prosemirror-state';
import type { EditorView } from 'prosemirror-view';
import { goBelowSelected } from '../commands/insert-commands';
import { drawNode } from '../document/draw-node';
import { EditorSchema } from '../document/editor-schema';

/** Pictures, videos and files are each one thing, which a click selects. An earlier plug-in may draw them otherwise. */
export function atomsPlugin() {
  // A tag too: the browser would put all that is typed after it into it, where Enter does nothing.
  const atoms = Object.values(EditorSchema.nodes).filter(({ name, spec }) => spec.atom || name === 'userTag');
  return new Plugin({
    props: {
      nodeViews: Object.fromEntries(atoms.map(({ name }) => [name, node => ({ dom: drawNode(node) })])),
      handleKeyPress: writeBelow,
      handlePaste: writeBelow,
      handleDOMEvents: {
        click: keepLinksShut,
        // A phone may press no key.
        beforeinput: (view, { inputType }) => inputType === 'insertText' && writeBelow(view),
      },
    },
  });
}

/** What is typed or pasted would take the place of a selected one. */
function writeBelow({ state, dispatch }: EditorView) {
  if (state.selection instanceof NodeSelection) dispatch(goBelowSelected(state.tr));
  return false;
}

function keepLinksShut({ editable }: EditorView, click: MouseEvent) {
  if (editable && (click.target as Element).closest('a')) {
    click.preventDefault();
    click.stopPropagation();
  }
}
