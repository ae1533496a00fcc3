import { DOMSerializer, type Node } from 'prosemirror-model';
import { Plugin } from 'prosemirror-state';
import type { EditorView } from 'prosemirror-view';
import { EditorSchema } from '../document/editor-schema';

/** Pictures, videos and files are each one thing, which a click selects. An earlier plug-in may draw them otherwise. */
export function atomsPlugin() {
  const atoms = Object.values(EditorSchema.nodes).filter(type => type.spec.atom);
  const draw = (node: Node) => ({ dom: DOMSerializer.fromSchema(EditorSchema).serializeNode(node) as HTMLElement });
  return new Plugin({
    props: {
      nodeViews: Object.fromEntries(atoms.map(({ name }) => [name, draw])),
      handleDOMEvents: { click: keepLinksShut },
    },
  });
}

function keepLinksShut({ editable }: EditorView, click: MouseEvent) {
  if (editable && (click.target as Element).closest('a')) {
    click.preventDefault();
    click.stopPropagation();
  }
}
