import {
  ChangeDetectionStrategy,
  Component,
  type ComponentRef,
  type OnChanges,
  ViewContainerRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import type { CommandRequest } from '../commands/editor-command';
import type { Editor } from '../editor';
import type { BaseEditorToolbarItem } from './base-editor-toolbar-item';
import { EditorToolbarItem, type ToolbarEntry } from './editor-toolbar-item';
import { ToolbarItems } from './toolbar-items';

/** Shows a toolbar item of the given type, or a menu for a list of items. */
@Component({
  selector: 'editor-toolbar-item',
  template: '<ng-container #itemContainer />',
  host: { '(touchend)': '$event.stopImmediatePropagation()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditorToolbarItemComponent implements OnChanges {
  private readonly components = inject(ToolbarItems);
  private readonly itemContainer = viewChild.required('itemContainer', { read: ViewContainerRef });

  readonly itemType = input.required<ToolbarEntry>();
  readonly editor = input.required<Editor>();
  readonly isMenuItem = input(false);
  readonly isMobile = input(false);
  readonly features = input<unknown>();
  readonly exec = output<CommandRequest>();

  private item?: ComponentRef<BaseEditorToolbarItem>;

  ngOnChanges() {
    this.item ??= this.createToolbarItemComponent();
    if (!this.item) return;
    if (typeof this.itemType() !== 'number') this.item.setInput('items', this.itemType());
    this.item.setInput('features', this.features());
    this.item.setInput('isMobile', this.isMobile());
    this.item.setInput('editor', this.editor());
    this.item.setInput('isMenuItem', this.isMenuItem());
  }

  private createToolbarItemComponent() {
    const entry = this.itemType();
    // An entry that isn't a number is a list of items, which is shown as a menu.
    const component = this.components[typeof entry === 'number' ? entry : EditorToolbarItem.Menu];
    if (!component) return undefined;
    const item = this.itemContainer().createComponent(component);
    item.instance.exec.subscribe(request => this.exec.emit(request));
    return item;
  }
}
