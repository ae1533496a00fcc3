import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** Says what a page or a section is called, and what it is for. */
@Component({
  selector: 'zel-section-head',
  template: `
    <div class="title" role="heading" [attr.aria-level]="level()">
      @if (subtitle()) {
        {{ title() }}:
        <span>{{ subtitle() }}</span>
      } @else {
        {{ title() }}
      }
    </div>
    @if (text()) {
      <p>{{ text() }}</p>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    .title {
      font: var(--heading-section);
    }

    span {
      color: var(--ink-soft);
      font-weight: var(--weight-text);
    }

    p {
      display: var(--head-text, block);
      max-width: 88ch;
      margin: 4px 0 0;
      color: var(--ink-soft);
      text-wrap: pretty;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SectionHeadComponent {
  readonly title = input.required<string>();
  readonly subtitle = input<string>();
  readonly text = input<string | null>();
  /** 1 for the heading of the page. */
  readonly level = input(2);
}
