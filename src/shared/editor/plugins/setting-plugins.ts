import { type EditorState, Plugin } from 'prosemirror-state';
import { Decoration, DecorationSet, type EditorProps } from 'prosemirror-view';

export const UPDATE_EDITABLE = 'UPDATE_EDITABLE';
export const UPDATE_PLACEHOLDER = 'UPDATE_PLACEHOLDER';

export function createEditModePlugin() {
  return createEditorSettingPlugin(UPDATE_EDITABLE, true, isEditable => ({
    editable: isEditable,
    attributes: state => ({ 'aria-readonly': String(!isEditable(state)) }),
  }));
}

export function createPlaceholderPlugin() {
  return createEditorSettingPlugin(UPDATE_PLACEHOLDER, '', placeholder => ({
    attributes: (state): Record<string, string> =>
      placeholder(state) ? { 'aria-placeholder': placeholder(state) } : {},
    decorations(state) {
      const { doc } = state;
      const isEmpty = doc.childCount === 1 && doc.child(0).isTextblock && !doc.child(0).childCount;
      if (!isEmpty || !placeholder(state)) return null;
      const decoration = Decoration.node(0, doc.content.size, { 'data-placeholder': placeholder(state) });
      return DecorationSet.create(doc, [decoration]);
    },
  }));
}

/** Creates a plugin that stores a setting of the editor. `tr.setMeta(meta, value)` changes the setting. */
function createEditorSettingPlugin<T>(
  meta: string,
  initial: T,
  props: (read: (state: EditorState) => T) => EditorProps,
) {
  const plugin: Plugin<T> = new Plugin<T>({
    state: { init: () => initial, apply: (tr, value) => tr.getMeta(meta) ?? value },
    props: props(state => plugin.getState(state)!),
  });
  return plugin;
}
