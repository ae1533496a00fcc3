import { Schema } from 'prosemirror-model';
import { fileCardNodes } from './file-card-nodes';
import { fileLinkNodes, linkNodes, userTagNodes } from './link-nodes';
import { marks } from './marks';
import { mediaNodes } from './media-nodes';
import { textNodes } from './text-nodes';

/** The format of all stored rich text. Of several types that could read an element, the earliest takes it. */
export const EditorSchema = new Schema({
  nodes: { ...textNodes, ...fileLinkNodes, ...fileCardNodes, ...mediaNodes, ...userTagNodes, ...linkNodes },
  marks,
});
