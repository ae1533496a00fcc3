import { type DOMOutputSpec, DOMSerializer, type Node } from 'prosemirror-model';
import { EditorSchema } from './editor-schema';
import { crossOriginOf } from '~/core/sanitiser/server-address';

/** What the stored text leaves unsaid, but the screen needs. */
const serializer = new DOMSerializer(
  {
    ...DOMSerializer.nodesFromSchema(EditorSchema),
    zelImage: askedAsInPosts,
    videoContainer: askedAsInPosts,
    videoFrame: node => withAttributes(node, { title: node.attrs['src'] }),
  },
  DOMSerializer.marksFromSchema(EditorSchema),
);

/** The element of a node that the engine need not see into. */
export function drawNode(node: Node) {
  return serializer.serializeNode(node) as HTMLElement;
}

function askedAsInPosts(node: Node) {
  const { src, poster } = node.attrs;
  return withAttributes(node, { crossorigin: crossOriginOf(src, poster, node.firstChild?.attrs['src']) });
}

/** They come first: an address is asked for as soon as it is there. */
function withAttributes(node: Node, more: object): DOMOutputSpec {
  const [tag, attributes, ...content] = node.type.spec.toDOM!(node) as [string, object, ...0[]];
  return [tag, { ...more, ...attributes }, ...content];
}
