import { Directive, computed, input, output } from '@angular/core';
import type { LightboxButtonType } from '~/files/data/files.enums';
import type { LightboxFile } from '~/files/data/lightbox-file';

/** What the viewer gives to the view of every kind of file, and hears from it. */
@Directive()
export abstract class LightboxView {
  readonly file = input.required<LightboxFile>();
  /** In place of the view's own. */
  readonly buttons = input<LightboxButtonType[]>();
  readonly close = output();
  /** 1 asks for the next file, -1 for the previous one. */
  readonly swipe = output<number>();

  protected abstract readonly defaultButtons: LightboxButtonType[];
  protected readonly toolbarItems = computed(() => this.buttons() ?? this.defaultButtons);

  /** Hears every item of the toolbar, and acts on those that it knows. */
  protected abstract executeCommand(command: LightboxButtonType): void;
}
