import { Directive, viewChild } from '@angular/core';
import type { CommandRequest } from '../commands/editor-command';
import { BaseEditorToolbarItem } from './base-editor-toolbar-item';
import { ToolbarMenuButtonComponent } from './toolbar-menu-button.component';

/** An item that passes on what is chosen in its menu, and then lets the writing go on. */
@Directive()
export abstract class BaseToolbarMenu extends BaseEditorToolbarItem {
  private readonly button = viewChild.required(ToolbarMenuButtonComponent);

  onExec(request: CommandRequest) {
    this.exec.emit(request);
    this.button().close();
    this.editor().view.focus();
  }
}
