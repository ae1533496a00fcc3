import { ChangeDetectionStrategy, Component, ElementRef, inject, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { AttachmentTitleDirective } from './attachment-title.directive';

/** The card of a file, code snippet, location or read confirmation in a message. */
@Component({
  selector: 'zel-chat-message-attachment',
  imports: [AttachmentTitleDirective, MatIcon],
  template: `
    <span class="icon" [class]="iconClass()">
      <mat-icon>{{ icon() }}</mat-icon>
    </span>
    <span class="text" [class.own]="own()">
      <span class="title" [zelAttachmentTitle]="title()"></span>
      @if (subtitle()) {
        <span class="subtitle">{{ subtitle() }}</span>
      }
    </span>
    <ng-content />
  `,
  styleUrl: './chat-message-attachment.component.scss',
  host: {
    class: 'border hit-area',
    '[class.link]': 'isClickable()',
    '[attr.role]': 'isClickable() ? "button" : null',
    '[attr.tabindex]': 'isClickable() ? 0 : -1',
    '(keydown.enter)': 'clickCardByKey($event)',
    '(keydown.space)': 'clickCardByKey($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatMessageAttachmentComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly iconClass = input<'accent' | 'warn'>('accent');
  readonly icon = input.required<string>();
  /** The title as HTML. */
  readonly title = input.required<string>();
  readonly subtitle = input<string>();
  readonly own = input(false);
  readonly isClickable = input(true);

  protected clickCardByKey(event: Event) {
    if (!this.isClickable()) return;
    event.preventDefault();
    this.element.click();
  }
}
