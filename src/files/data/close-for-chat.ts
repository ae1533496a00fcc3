import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofActionDispatched } from '@ngxs/store';
import { GoToConversation } from '~/video-call/data/video-call.actions';

/** For what shows a file over the page: a call that lies above leads to the chat, which would open below. */
export function closeForChat(close: () => void) {
  inject(Actions)
    .pipe(ofActionDispatched(GoToConversation), takeUntilDestroyed())
    .subscribe(() => close());
}
