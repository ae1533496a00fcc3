import { ChangeDetectionStrategy, Component } from '@angular/core';
import { BaseEditorToolbarItem } from './base-editor-toolbar-item';
import { ToolbarButtonComponent } from './toolbar-button.component';

@Component({
  selector: 'bold-btn',
  imports: [ToolbarButtonComponent],
  template: '<editor-toolbar-button icon="format_bold" text="ZEL_EDITOR.TOOLBAR_ITEM.BOLD" [item]="this" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoldItemComponent extends BaseEditorToolbarItem {
  readonly commandName = 'bold';
}

@Component({
  selector: 'italic-btn',
  imports: [ToolbarButtonComponent],
  template: '<editor-toolbar-button icon="format_italic" text="ZEL_EDITOR.TOOLBAR_ITEM.ITALIC" [item]="this" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ItalicItemComponent extends BaseEditorToolbarItem {
  readonly commandName = 'italic';
}

@Component({
  selector: 'underline-btn',
  imports: [ToolbarButtonComponent],
  template: '<editor-toolbar-button icon="format_underlined" text="ZEL_EDITOR.TOOLBAR_ITEM.UNDERLINE" [item]="this" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnderlineItemComponent extends BaseEditorToolbarItem {
  readonly commandName = 'underline';
}

@Component({
  selector: 'strikethrough-btn',
  imports: [ToolbarButtonComponent],
  template:
    '<editor-toolbar-button icon="strikethrough_s" text="ZEL_EDITOR.TOOLBAR_ITEM.STRIKE_THROUGH" [item]="this" [keepsTooltip]="true" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StrikethroughItemComponent extends BaseEditorToolbarItem {
  readonly commandName = 'strike';
}

@Component({
  selector: 'justify-left-btn',
  imports: [ToolbarButtonComponent],
  template:
    '<editor-toolbar-button icon="format_align_left" text="ZEL_EDITOR.TOOLBAR_ITEM.JUSTIFY_LEFT" [item]="this" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JustifyLeftItemComponent extends BaseEditorToolbarItem {
  readonly commandName = 'alignLeft';
}

@Component({
  selector: 'justify-center-btn',
  imports: [ToolbarButtonComponent],
  template:
    '<editor-toolbar-button icon="format_align_center" text="ZEL_EDITOR.TOOLBAR_ITEM.JUSTIFY_CENTER" [item]="this" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JustifyCenterItemComponent extends BaseEditorToolbarItem {
  readonly commandName = 'alignCenter';
}

@Component({
  selector: 'justify-right-btn',
  imports: [ToolbarButtonComponent],
  template:
    '<editor-toolbar-button icon="format_align_right" text="ZEL_EDITOR.TOOLBAR_ITEM.JUSTIFY_RIGHT" [item]="this" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JustifyRightItemComponent extends BaseEditorToolbarItem {
  readonly commandName = 'alignRight';
}

@Component({
  selector: 'ordered-list-btn',
  imports: [ToolbarButtonComponent],
  template:
    '<editor-toolbar-button icon="format_list_numbered" text="ZEL_EDITOR.TOOLBAR_ITEM.ORDERED_LIST" [item]="this" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderedListItemComponent extends BaseEditorToolbarItem {
  readonly commandName = 'orderedList';
}

@Component({
  selector: 'unordered-list-btn',
  imports: [ToolbarButtonComponent],
  template:
    '<editor-toolbar-button icon="format_list_bulleted" text="ZEL_EDITOR.TOOLBAR_ITEM.UNORDERED_LIST" [item]="this" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnorderedListItemComponent extends BaseEditorToolbarItem {
  readonly commandName = 'bulletList';
}
