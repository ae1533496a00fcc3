import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { PersonDetails } from '~/core/models/person-details';
import type { ProgramFeatures } from '~/core/models/program-features';

@Component({ selector: 'zel-user-advanced-info-view', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class UserAdvancedInfoViewComponent {
  readonly user = input<PersonDetails | null>();
  readonly teamLogo = input<string | null>();
  readonly feature = input<ProgramFeatures | null>();
  readonly isMobile = input(false);
  readonly showToolbar = input(true);
  readonly close = output();
}
