import { computed, effect, inject, untracked } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Store, select } from '@ngxs/store';
import { SessionSelectors } from '~/core/session/session.selectors';
import { ShowErrorToastr } from '~/core/toasts/toast-notification.actions';

interface Page {
  isOpen: () => boolean;
  name: () => string | undefined;
  leave: () => void;
}

/** Leads away from the page that shows when it is closed to the person, and says so. */
export function leaveClosedPage({ isOpen, name, leave }: Page) {
  const store = inject(Store);
  const translate = inject(TranslateService);
  const isTeamSettled = select(SessionSelectors.isTeamSettled);
  const isClosed = computed(() => isTeamSettled() && !isOpen());

  effect(() => {
    if (!isClosed()) return;
    untracked(() => {
      store.dispatch(new ShowErrorToastr(translate.instant('FRAME.PAGE_CLOSED', { feature: name() })));
      leave();
    });
  });
}
