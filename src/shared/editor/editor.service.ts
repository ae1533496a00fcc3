import { Injectable, signal } from '@angular/core';
import { Subject } from 'rxjs';

/** What all editors, their toolbars and their node views share. Its streams tell only of later events. */
@Injectable({ providedIn: 'root' })
export class EditorService {
  private readonly toolbarVisibility = new Subject<boolean>();
  private readonly isResizing = new Subject<boolean>();
  private readonly customNodeSelected = new Subject<void>();

  readonly toolbarVisibility$ = this.toolbarVisibility.asObservable();
  readonly isResizing$ = this.isResizing.asObservable();
  readonly customNodeSelected$ = this.customNodeSelected.asObservable();

  /** The editor that has the focus, or had it last. */
  private readonly latest = signal<object | null>(null);

  private hasFocus = false;
  private isToolbarForced = false;

  enter(editor: object) {
    this.latest.set(editor);
  }

  leave(editor: object) {
    // The other one's menu may be open.
    if (!this.mayShowToolbar(editor)) return;
    this.latest.set(null);
    // Not every browser tells that a removed element has lost the focus.
    this.hasFocus = false;
    this.forceShowToolbar(false);
  }

  /** A phone has room for one. */
  mayShowToolbar(editor: object) {
    return (this.latest() ?? editor) === editor;
  }

  editorHasFocus(hasFocus: boolean) {
    this.hasFocus = hasFocus;
    this.announceToolbar();
  }

  /** For the time that a menu of the toolbar has the focus. */
  forceShowToolbar(isForced: boolean) {
    this.isToolbarForced = isForced;
    this.announceToolbar();
  }

  setResizing(isResizing: boolean) {
    this.isResizing.next(isResizing);
  }

  onCustomNodeSelected() {
    this.customNodeSelected.next();
  }

  private announceToolbar() {
    this.toolbarVisibility.next(this.hasFocus || this.isToolbarForced);
  }
}
