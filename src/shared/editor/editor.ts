import { chainCommands } from 'prosemirror-commands';
import { history } from 'prosemirror-history';
import { keymap } from 'prosemirror-keymap';
import type { Node } from 'prosemirror-model';
import { type Command, EditorState, type Plugin, type Transaction } from 'prosemirror-state';
import { EditorView } from 'prosemirror-view';
import { Subject } from 'rxjs';
import { readHtml, writeHtml } from './document/document-html';
import { EditorSchema } from './document/editor-schema';
import { atomsPlugin } from './plugins/atoms.plugin';
import { leaveHyperlink, stayInInlineNode } from './plugins/link-enter';
import { pastePlugin } from './plugins/paste.plugin';
import { UPDATE_EDITABLE, UPDATE_PLACEHOLDER, editablePlugin, placeholderPlugin } from './plugins/setting-plugins';
import { standardKeys } from './plugins/standard-keys';
import { typingRules } from './plugins/typing-rules';

const written = 'written';

/** A document that is being edited, and its view. */
export class Editor {
  readonly view: EditorView;
  /** After every change of the state, also of the selection alone. */
  readonly update$ = new Subject<EditorView>();
  /** The HTML after each edit; what `write` brings is none. */
  readonly edit$ = new Subject<string>();

  constructor(plugins: readonly Plugin[] = [], enterAtLinks: Command = leaveHyperlink) {
    const state = EditorState.create({
      schema: EditorSchema,
      plugins: [
        keymap({ Enter: chainCommands(enterAtLinks, stayInInlineNode) }),
        ...plugins,
        standardKeys(),
        typingRules(),
        history({ depth: 100, newGroupDelay: 500 }),
        editablePlugin(),
        placeholderPlugin(),
        pastePlugin(),
        atomsPlugin(),
      ],
    });
    this.view = new EditorView(null, {
      state,
      attributes: { role: 'textbox', 'aria-multiline': 'true' },
      dispatchTransaction: tr => this.apply(tr),
    });
  }

  get html() {
    return writeHtml(this.view.state.doc);
  }

  /** Undo doesn't take it back: the former text may be that of another record. */
  write(html: string | null | undefined) {
    // A form may hand back what it has just been given; reading that would drop the blank before the cursor.
    if (html === this.html) return;
    const tr = replaceDifference(this.view.state, readHtml(html));
    if (tr) this.view.dispatch(tr.setMeta(written, true).setMeta('addToHistory', false));
  }

  run(command: Command) {
    return command(this.view.state, this.view.dispatch, this.view);
  }

  setEditable(isEditable: boolean) {
    this.view.dispatch(this.view.state.tr.setMeta(UPDATE_EDITABLE, isEditable));
  }

  setPlaceholder(text: string) {
    this.view.dispatch(this.view.state.tr.setMeta(UPDATE_PLACEHOLDER, text));
  }

  destroy() {
    this.view.destroy();
    this.update$.complete();
    this.edit$.complete();
  }

  private apply(tr: Transaction) {
    const { view } = this;
    if (view.isDestroyed) return;
    const { doc } = view.state;
    view.updateState(view.state.apply(tr));
    this.update$.next(view);
    if (tr.getMeta(written) || view.state.doc.eq(doc)) return;
    this.edit$.next(this.html);
  }
}

/** Leaves the cursor, and the players that are running, where the two documents agree. */
function replaceDifference(state: EditorState, next: Node) {
  const { content } = state.doc;
  const start = content.findDiffStart(next.content);
  if (start === null) return null;
  const { a: oldEnd, b: newEnd } = content.findDiffEnd(next.content)!;
  const overlap = Math.max(0, start - Math.min(oldEnd, newEnd));
  const tr = state.tr.replace(start, oldEnd + overlap, next.slice(start, newEnd + overlap));
  return tr.doc.eq(next) ? tr : state.tr.replaceWith(0, content.size, next.content);
}
