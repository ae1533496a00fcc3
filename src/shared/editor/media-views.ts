import { DOMSerializer, type Node } from 'prosemirror-model';
import { crossOriginOf } from '~/core/sanitiser/server-address';

/** While a post is written, its pictures and videos come as they do in the finished one; its HTML says nothing of that. */
export const mediaViews = { zelImage: showMedia, videoContainer: showMedia };

function showMedia(node: Node) {
  const [tag, attributes, ...content] = node.type.spec.toDOM!(node) as [string, object, ...0[]];
  const addresses = [node.attrs['src'], node.attrs['poster'], node.firstChild?.attrs['src']];
  const crossorigin = crossOriginOf(...addresses);
  return DOMSerializer.renderSpec(document, [tag, { crossorigin, ...attributes }, ...content]);
}
