import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** Part of a demo page: shows a widget in one state, next to the name of this state. */
@Component({
  selector: 'bench-case',
  template: `
    <h2>{{ name() }}</h2>
    <div class="widget"><ng-content /></div>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: 160px minmax(0, 1fr);
      gap: 16px;
      align-items: start;
      padding: 16px 0;
      border-bottom: 1px solid var(--hairline);
    }

    h2 {
      margin: 0;
      color: var(--ink-soft);
      font-size: var(--text-small);
      font-weight: inherit;
    }

    @media (width <= 992px) {
      :host {
        grid-template-columns: minmax(0, 1fr);
        gap: 8px;
      }
    }
  `,
  host: { '[attr.data-case]': 'name()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BenchCaseComponent {
  readonly name = input.required<string>();
}
