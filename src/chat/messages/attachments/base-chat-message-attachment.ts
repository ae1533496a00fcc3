import { Directive, input } from '@angular/core';

/** What every renderer of something that a message carries is told. */
@Directive({ host: { '[class.attachment]': 'isAttachment', '[class.own]': 'isOwn()' } })
export abstract class BaseChatMessageAttachment {
  readonly own = input<boolean | undefined>(false);
  readonly isMobile = input<boolean | undefined>(false);
  readonly messageId = input<number>();

  protected readonly isAttachment = true;

  /** A renderer that is given the whole message asks that instead. */
  protected isOwn() {
    return !!this.own();
  }
}
