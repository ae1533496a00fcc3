import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/** Fields that belong together, beside an icon where there is room for one. */
@Component({
  selector: 'event-form-part',
  imports: [MatIcon],
  template: `
    <mat-icon aria-hidden="true">{{ icon() }}</mat-icon>
    <div><ng-content /></div>
  `,
  styleUrl: './form-part.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormPartComponent {
  readonly icon = input.required<string>();
}
