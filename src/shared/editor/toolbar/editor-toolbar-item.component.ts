import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  type Type,
  ViewContainerRef,
  input,
  output,
  viewChild,
} from '@angular/core';
import type { CommandRequest } from '../commands/editor-command';
import type { Editor } from '../editor';
import type { BaseEditorToolbarItem } from './base-editor-toolbar-item';
import {
  BoldItemComponent,
  ItalicItemComponent,
  JustifyCenterItemComponent,
  JustifyLeftItemComponent,
  JustifyRightItemComponent,
  OrderedListItemComponent,
  StrikethroughItemComponent,
  UnderlineItemComponent,
  UnorderedListItemComponent,
} from './command-items';
import { EditorToolbarItem, type ToolbarEntry } from './editor-toolbar-item';
import { EditorToolbarMenuComponent } from './editor-toolbar-menu.component';
import { FontPropertiesMenuComponent } from './font-properties-menu.component';
import { FontSizeItemComponent } from './font-size-item.component';
import { JustifyMenuComponent } from './justify-menu.component';
import { SeparatorItemComponent } from './separator-item.component';
import { TableItemComponent } from './table-item.component';

/** The place of one entry of a toolbar. It takes its component once. */
@Component({
  selector: 'editor-toolbar-item',
  template: '<ng-container #place />',
  host: { '(touchend)': '$event.stopImmediatePropagation()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditorToolbarItemComponent implements OnInit {
  private readonly place = viewChild.required('place', { read: ViewContainerRef });

  readonly itemType = input.required<ToolbarEntry>();
  readonly editor = input.required<Editor>();
  readonly isMenuItem = input(false);
  readonly isMobile = input(false);
  readonly features = input<unknown>();
  readonly exec = output<CommandRequest>();

  protected readonly components = new Map<number, Type<BaseEditorToolbarItem>>();

  constructor() {
    this.initItems();
  }

  ngOnInit() {
    const component = this.getComponent();
    if (component) this.initComponent(component);
  }

  protected initItems() {
    this.components
      .set(EditorToolbarItem.Separator, SeparatorItemComponent)
      .set(EditorToolbarItem.Bold, BoldItemComponent)
      .set(EditorToolbarItem.FontSize, FontSizeItemComponent)
      .set(EditorToolbarItem.Italic, ItalicItemComponent)
      .set(EditorToolbarItem.JustifyCenter, JustifyCenterItemComponent)
      .set(EditorToolbarItem.JustifyLeft, JustifyLeftItemComponent)
      .set(EditorToolbarItem.JustifyRight, JustifyRightItemComponent)
      .set(EditorToolbarItem.Menu, EditorToolbarMenuComponent)
      .set(EditorToolbarItem.MenuFontProperties, FontPropertiesMenuComponent)
      .set(EditorToolbarItem.MenuJustify, JustifyMenuComponent)
      .set(EditorToolbarItem.OrderedList, OrderedListItemComponent)
      .set(EditorToolbarItem.Strikethrough, StrikethroughItemComponent)
      .set(EditorToolbarItem.Table, TableItemComponent)
      .set(EditorToolbarItem.Underline, UnderlineItemComponent)
      .set(EditorToolbarItem.UnorderedList, UnorderedListItemComponent);
  }

  protected getComponent() {
    const entry = this.itemType();
    return this.components.get(typeof entry === 'number' ? entry : EditorToolbarItem.Menu);
  }

  protected initComponent(component: Type<BaseEditorToolbarItem>) {
    this.place().clear();
    const item = this.place().createComponent(component);
    if (typeof this.itemType() !== 'number') item.setInput('items', this.itemType());
    item.setInput('features', this.features());
    item.setInput('isMobile', this.isMobile());
    item.setInput('editor', this.editor());
    item.setInput('isMenuItem', this.isMenuItem());
    item.instance.exec.subscribe(request => this.exec.emit(request));
    return item;
  }
}
