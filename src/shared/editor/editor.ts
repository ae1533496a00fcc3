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

/** A document that is being edited, and its view. */
export class Editor {
  readonly view: EditorView;
  /** After every change of the state, also of the selection alone. */
  readonly update$ = new Subject<EditorView>();
  /** The HTML after each edit; what `write` brings is none. */
  readonly edit$ = new Subject<string>();

  private readonly history = history({ depth: 100, newGroupDelay: 500 });
  /** The document that the form knows of. */
  private known: Node;
  private hasEdits = false;
  /** The selection is a pointer's: a line that moved away from under it would take others along. */
  private isPointed = false;

  constructor(plugins: readonly Plugin[] = [], enterAtLinks: Command = leaveHyperlink) {
    const state = EditorState.create({
      schema: EditorSchema,
      plugins: [
        keymap({ Enter: chainCommands(enterAtLinks, stayInInlineNode) }),
        ...plugins,
        standardKeys(),
        typingRules(),
        this.history,
        editablePlugin(),
        placeholderPlugin(),
        pastePlugin(),
        atomsPlugin(),
      ],
    });
    this.known = state.doc;
    this.view = new ReportingView(state, () => this.report());
    this.view.setProps({ dispatchTransaction: tr => this.dispatch(tr) });
  }

  get html() {
    return writeHtml(this.view.state.doc);
  }

  /** Undo starts anew after it: the former text may be that of another record. */
  write(html: string | null | undefined) {
    // A form may hand back what it has just been given; reading that would drop the blank before the cursor.
    if (html === this.html) return;
    const { state } = this.view;
    const tr = replaceDifference(state, readHtml(html));
    if (!tr) return;
    const { plugins } = state;
    const written = state.apply(tr).reconfigure({ plugins: plugins.filter(plugin => plugin !== this.history) });
    this.known = written.doc;
    this.hasEdits = false;
    this.view.updateState(written.reconfigure({ plugins }));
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

  /** No line is written behind what lies over the text's upper and lower end. */
  keepInSight(covered: () => { top: number; bottom: number }) {
    const hidden = () => (this.isPointed ? { top: 0, bottom: 0 } : covered());
    const room = (usual: number) => ({
      right: usual,
      left: usual,
      get top() {
        return usual + hidden().top;
      },
      get bottom() {
        return usual + hidden().bottom;
      },
    });
    this.view.setProps({ scrollThreshold: room(0), scrollMargin: room(5) });
  }

  destroy() {
    this.view.destroy();
    this.update$.complete();
    this.edit$.complete();
  }

  private dispatch(tr: Transaction) {
    const next = this.view.state.apply(tr);
    // Nobody did it by hand: a picture has come, and its size is noted. That goes along with the next edit.
    if (tr.getMeta('addToHistory') === false && !this.hasEdits) this.known = next.doc;
    this.isPointed = !!tr.getMeta('pointer');
    this.view.updateState(next);
  }

  private report() {
    const { doc } = this.view.state;
    const isEdited = !doc.eq(this.known);
    this.known = doc;
    this.hasEdits ||= isEdited;
    this.update$.next(this.view);
    if (isEdited) this.edit$.next(this.html);
  }
}

/** Tells of every new state, also of one that a plug-in installs without a transaction. */
class ReportingView extends EditorView {
  constructor(
    state: EditorState,
    private readonly onUpdate: () => void,
  ) {
    super(null, { state, attributes: { role: 'textbox', 'aria-multiline': 'true' } });
  }

  override updateState(state: EditorState) {
    if (this.isDestroyed) return;
    super.updateState(state);
    this.onUpdate();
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
