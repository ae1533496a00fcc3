import type { Signal } from '@angular/core';

/** The post around its editor, for what the toolbar offers beside the text. */
export abstract class EditedPost {
  /** 0 for a new one. */
  abstract readonly postId: Signal<number>;
  abstract readonly isDisableComments: Signal<boolean>;
}
