import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { AppConstants } from '~/core/build/app-constants';
import type { PersonDetails } from '~/core/models/person-details';
import type { ProgramFeatures } from '~/core/models/program-features';
import { ContactCardComponent } from '~/shared/people/contact-card.component';

/** A person's card, to be read. */
@Component({
  selector: 'zel-user-advanced-info-view',
  imports: [ContactCardComponent],
  template: `
    @if (user(); as user) {
      <zel-user-info
        [user]="user"
        [programLogo]="teamLogo()"
        [privateChatPath]="privateChatPath()"
        [showClose]="true"
        (close)="close.emit()"
      />
    }
  `,
  styles: `
    :host {
      display: block;
      overflow-y: auto;
    }

    :host(.without-toolbar) {
      --card-close: none;
    }
  `,
  host: { '[class.without-toolbar]': '!showToolbar()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserAdvancedInfoViewComponent {
  readonly user = input<PersonDetails | null>();
  readonly teamLogo = input<string | null>();
  readonly feature = input<ProgramFeatures | null>();
  readonly isMobile = input(false);
  readonly showToolbar = input(true);
  readonly privateChatPath = input(AppConstants.privateChatPath);
  readonly close = output();
}
