import { Directive, inject } from '@angular/core';
import { Store, select } from '@ngxs/store';
import { PlatformSelectors } from '~/core/layout/platform.selectors';

/** What the grids and the panel of an event have in common. */
@Directive()
export abstract class BaseCalendarWidget {
  protected readonly store = inject(Store);
  protected readonly isMobile = select(PlatformSelectors.isMobile);
}
