import type { Attrs, Node, NodeSpec } from 'prosemirror-model';
import { elementNode, styleAttribute, styleText, withDefaults } from './element-specs';

const gap = '10px';

export const mediaNodes: Record<string, NodeSpec> = {
  imageWrapper: wrapper('div.image-wrapper', 'wrapper image-wrapper', 'zelImage', 'img[src]'),
  zelImage: elementNode(
    'img[src]',
    { src: null, alt: null, title: null, width: null, height: null },
    { selectable: false },
  ),
  videoWrapper: wrapper('div.video-wrapper', 'video-wrapper', 'videoContainer | videoFrame', 'video, source, iframe'),
  videoFrame: elementNode('iframe', {
    width: null,
    height: null,
    src: null,
    frameborder: 0,
    allowfullscreen: 'allowfullscreen',
  }),
  videoContainer: elementNode(
    'video',
    { width: '536px', controls: 'controls', poster: null },
    { content: 'videoSource' },
  ),
  // One without an address is a picture's, and would make a blank player.
  videoSource: elementNode('source[src]', { src: null }),
};

export function isMediaWrapper({ type }: Node) {
  return type.name === 'imageWrapper' || type.name === 'videoWrapper';
}

/** Text can flow only beside what stands at the left or the right; the gap is on the side that faces it. */
export function wrapping(align: string, isWrapped: boolean) {
  const float = isWrapped && (align === 'left' || align === 'right') ? align : null;
  return { float, marginLeft: float === 'right' ? gap : '0', marginRight: float === 'left' ? gap : '0' };
}

export function wrapperStyle({ align, float, marginTop, marginBottom, marginLeft, marginRight }: Attrs) {
  return styleText({
    'text-align': align,
    float,
    'margin-top': marginTop,
    'margin-bottom': marginBottom,
    'margin-left': marginLeft,
    'margin-right': marginRight,
  });
}

function wrapper(selector: string, clazz: string, content: string, media: string): NodeSpec {
  return {
    content,
    group: 'block',
    atom: true,
    isolating: true,
    draggable: true,
    marks: '',
    attrs: withDefaults({ clazz, align: 'left', marginTop: gap, marginBottom: gap, ...wrapping('left', false) }),
    // One whose address was refused would be filled with a blank picture or player.
    parseDOM: [{ tag: selector, getAttrs: element => !!element.querySelector(media) && readWrapper(element) }],
    toDOM: ({ attrs }) => ['div', { class: attrs['clazz'], ...styleAttribute(wrapperStyle(attrs)) }, 0],
  };
}

function readWrapper({ className, style }: HTMLElement) {
  const margin = (side: string) => style.getPropertyValue(`margin-${side}`).replace(/^0px$/, '0');
  return {
    clazz: className,
    align: style.textAlign,
    float: style.getPropertyValue('float'),
    marginTop: margin('top'),
    marginBottom: margin('bottom'),
    marginLeft: margin('left'),
    marginRight: margin('right'),
  };
}
