import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofActionDispatched } from '@ngxs/store';
import { GoToConversation } from '~/video-call/data/video-call.actions';

/**
 * Closes a file viewer when the user opens a conversation, for example from the call window. Otherwise the chat would
 * open behind the viewer. To be called in a constructor.
 */
export function closeViewerWhenChatOpens(close: () => void) {
  inject(Actions)
    .pipe(ofActionDispatched(GoToConversation), takeUntilDestroyed())
    .subscribe(() => close());
}
