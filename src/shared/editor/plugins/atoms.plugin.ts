import { DOMSerializer, type Node } from 'prosemirror-model';
import { Plugin } from 'prosemirror-state';
import type { EditorView } from 'prosemirror-view';
import { EditorSchema } from '../document/editor-schema';

/** Pictures, videos and files are each one thing, which a click selects. An earlier plug-in may draw them otherwise. */
export function atomsPlugin() {
  // A tag too: the browser would put all that is typed after it into it, where Enter does nothing.
  const atoms = Object.values(EditorSchema.nodes).filter(({ name, spec }) => spec.atom || name === 'userTag');
  return new Plugin({
    props: {
      nodeViews: Object.fromEntries(atoms.map(({ name }) => [name, draw])),
      handleDOMEvents: { click: keepLinksShut },
    },
  });
}

function draw(node: Node) {
  const dom = DOMSerializer.fromSchema(EditorSchema).serializeNode(node) as HTMLElement;
  // Screen readers need a name, and the stored text has none.
  for (const frame of dom.querySelectorAll('iframe')) frame.title = frame.src;
  return { dom };
}

function keepLinksShut({ editable }: EditorView, click: MouseEvent) {
  if (editable && (click.target as Element).closest('a')) {
    click.preventDefault();
    click.stopPropagation();
  }
}
