import { Directive, afterNextRender, inject, input, viewChild } from '@angular/core';
import { MAT_MENU_PANEL, type MatMenu, MatMenuItem } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import type { BaseEditorToolbarItem } from './base-editor-toolbar-item';
import { joinMenu } from '~/shared/menus/add-to-menu';

/** What an item shows of itself: an icon button in the bar, or a row in a menu. */
@Directive()
export abstract class BaseToolbarControl {
  private readonly row = viewChild(MatMenuItem);
  protected readonly tooltip = viewChild(MatTooltip);

  readonly item = input.required<BaseEditorToolbarItem>();
  readonly icon = input.required<string>();
  /** The key of its tooltip or label. */
  readonly text = input.required<string>();

  constructor() {
    const menu = inject<MatMenu>(MAT_MENU_PANEL, { optional: true });
    afterNextRender(() => {
      const row = this.row();
      if (menu && row) joinMenu(menu, row);
    });
  }
}
