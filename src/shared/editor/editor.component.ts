import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import type { Plugin } from 'prosemirror-state';
import type { ToolbarEntry } from './toolbar/editor-toolbar-item';

@Component({ selector: 'zel-editor', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class EditorComponent {
  readonly editorControl = input.required<AbstractControl>();
  readonly placeholder = input<string | null>();
  readonly toolbarItems = input<readonly ToolbarEntry[]>();
  readonly plugins = input<readonly Plugin[]>([]);
  readonly isMobile = input(false);
  readonly isPageView = input(false);
  readonly autoFocus = input(false);
  readonly feature = input<unknown>();
  readonly editable = input(true);
  readonly label = input<string>();
  readonly ariaLabel = input<string>();
  readonly focus = output();
  readonly blur = output();
}
