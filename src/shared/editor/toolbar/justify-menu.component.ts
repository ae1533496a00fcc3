import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { MatMenu } from '@angular/material/menu';
import type { CommandRequest } from '../commands/editor-command';
import { BaseToolbarMenu } from './base-toolbar-menu';
import { JustifyCenterItemComponent, JustifyLeftItemComponent, JustifyRightItemComponent } from './command-items';
import { ToolbarMenuButtonComponent } from './toolbar-menu-button.component';

@Component({
  selector: 'editor-toolbar-menu-justify',
  imports: [
    JustifyCenterItemComponent,
    JustifyLeftItemComponent,
    JustifyRightItemComponent,
    MatMenu,
    ToolbarMenuButtonComponent,
  ],
  template: `
    <editor-toolbar-menu-button
      text="ZEL_EDITOR.TOOLBAR_ITEM.ALIGNMENT"
      [icon]="icon()"
      [item]="this"
      [menu]="menu"
      [locksScrolling]="true"
    />
    <mat-menu #menu="matMenu" class="narrow-menu">
      <justify-left-btn [editor]="editor()" [isMenuItem]="true" (exec)="applyAlignment($event, 'format_align_left')" />
      <justify-center-btn
        [editor]="editor()"
        [isMenuItem]="true"
        (exec)="applyAlignment($event, 'format_align_center')"
      />
      <justify-right-btn
        [editor]="editor()"
        [isMenuItem]="true"
        (exec)="applyAlignment($event, 'format_align_right')"
      />
    </mat-menu>
  `,
  styleUrl: './narrow-menu.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JustifyMenuComponent extends BaseToolbarMenu {
  readonly commandName = 'menuJustify';

  protected readonly icon = signal('format_align_left');

  protected applyAlignment(request: CommandRequest, icon: string) {
    this.icon.set(icon);
    this.onExec(request);
  }
}
