import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TeamLogoComponent } from '~/teams/manage-teams/team-logo.component';

@Component({
  selector: 'zel-team-tile',
  imports: [TeamLogoComponent],
  template: `
    <zel-team-logo [name]="title()" [logo]="logo()" [size]="55" />
    <span>{{ title() }}</span>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 16px;
      padding: 12px;
      border-radius: var(--radius-large);
      background: var(--page);
      font-size: var(--text-read);
      font-weight: var(--weight-title);
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TeamTileComponent {
  readonly title = input('');
  readonly logo = input<string>();
}
