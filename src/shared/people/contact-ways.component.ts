import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { ContactWayComponent } from './contact-way.component';
import { TitleTooltipDirective } from '~/shared/tiles/title-tooltip.directive';

/** Lists the ways to contact a person: email, phone, and what the parent component adds. */
@Component({
  selector: 'ul[zelContactWays]',
  imports: [ContactWayComponent, TitleTooltipDirective],
  template: `
    @if (email(); as email) {
      <li>
        <a zelContactWay icon="email" [href]="'mailto:' + email" [zelTitleTooltip]="email">{{ email }}</a>
      </li>
    }
    @if (phone(); as phone) {
      <li>
        <a zelContactWay icon="phone" [href]="'tel:' + phone">{{ phone }}</a>
      </li>
    }
    <ng-content />
  `,
  styles: `
    :host {
      margin: 0;
      padding: 0 8px;
      list-style: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactWaysComponent {
  readonly email = input<string | null>();
  readonly phone = input<string | null>();
}
