import type { Signal } from '@angular/core';

/** The post around its editor, for what the toolbar offers beside the text. */
export abstract class EditedPost {
  /** 0 for a new one. */
  abstract readonly postId: Signal<number>;
  abstract readonly isDisableComments: Signal<boolean>;
  /** Ends when the files that were chosen stand in the text. A save waits for it. */
  abstract insertion?: Promise<unknown>;
}
