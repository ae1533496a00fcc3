import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { FormGroup } from '@angular/forms';
import type { ProgramFeatures } from '~/core/models/program-features';
import type { Relation } from '~/core/models/relation';

@Component({ selector: 'user-advanced-info', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class UserAdvancedInfoComponent {
  readonly formGroup = input<FormGroup>(new FormGroup({}));
  readonly userId = input<number | null>();
  readonly ownerId = input<number | null>();
  readonly personContacts = input<Relation[]>();
  readonly teamLogo = input<string | null>();
  readonly feature = input<ProgramFeatures | null>();
  readonly isMobile = input(false);
  readonly showContactArrows = input(false);
  readonly cancelDetails = output();

  close() {}
}
