import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatIcon } from '@angular/material/icon';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';

/** Plainly temporary: says which page will be here. */
@Component({
  selector: 'zel-coming-later',
  imports: [MatIcon, TranslatePipe],
  template: `
    <mat-icon aria-hidden="true">construction</mat-icon>
    <h1>{{ title() | translate }}</h1>
    <p>{{ 'COMING_LATER.INFO' | translate }}</p>
    <small>{{ address() }}</small>
  `,
  styles: `
    :host {
      display: grid;
      place-content: center;
      justify-items: center;
      gap: 8px;
      height: 100%;
      padding: 24px;
      color: var(--ink-soft);
      text-align: center;
      background: var(--sheet);
    }

    h1 {
      margin: 8px 0 0;
      color: var(--ink);
      font: var(--heading-section);
    }

    p {
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ComingLaterComponent {
  private readonly route = inject(ActivatedRoute);
  private readonly data = this.route.snapshot.data;

  readonly title = input<string>(this.data['comingLater']);
  /** What a link names below a page that is to come: a wrong one shows. */
  protected readonly address = toSignal(
    this.route.url.pipe(map(segments => (this.data['comingLater'] ? segments.join('/') : ''))),
  );
}
