import { Directive, input, output } from '@angular/core';

/** One thing in the strip. */
@Directive({ host: { '[attr.title]': 'title()' } })
export abstract class MessageSendAttachmentBase {
  readonly title = input('');
  readonly subTitle = input('');
  readonly remove = output();

  protected onRemove(event: Event) {
    event.stopPropagation();
    this.remove.emit();
  }
}
