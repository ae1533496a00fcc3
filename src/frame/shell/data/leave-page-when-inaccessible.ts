import { computed, effect, inject, untracked } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Store, select } from '@ngxs/store';
import { SessionSelectors } from '~/core/session/session.selectors';
import { ShowErrorToastr } from '~/core/toasts/toast-notification.actions';

interface Page {
  isAccessible: () => boolean;
  name: () => string | undefined;
  leave: () => void;
}

/** Leaves the open page and shows a message when the user loses access to it. */
export function leavePageWhenInaccessible({ isAccessible, name, leave }: Page) {
  const store = inject(Store);
  const translate = inject(TranslateService);
  const isTeamReady = select(SessionSelectors.isTeamReady);
  const isInaccessible = computed(() => isTeamReady() && !isAccessible());

  effect(() => {
    if (!isInaccessible()) return;
    untracked(() => {
      store.dispatch(new ShowErrorToastr(translate.instant('FRAME.PAGE_CLOSED', { feature: name() })));
      leave();
    });
  });
}
