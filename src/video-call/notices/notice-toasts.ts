import { Injectable, inject } from '@angular/core';
import { type IndividualConfig, ToastrService } from 'ngx-toastr';
import type { Observable } from 'rxjs';
import { IncomingChatMessageComponent } from './incoming-chat-message.component';
import { IncomingScheduledVideoCallComponent } from './incoming-scheduled-video-call.component';
import { IncomingVideoCallComponent } from './incoming-video-call.component';
import type { Notice, ShownNotice } from '../data/incoming/notice';
import type { IncomingToastAction } from '~/chat/data/chat.enums';
import { makeRoomForToast } from '~/core/toasts/make-room-for-toast';

const settings: Record<Notice['kind'], Partial<IndividualConfig>> = {
  invitation: { toastComponent: IncomingVideoCallComponent, tapToDismiss: false },
  meeting: { toastComponent: IncomingScheduledVideoCallComponent, tapToDismiss: false },
  message: { toastComponent: IncomingChatMessageComponent },
};

/**
 * Shows notifications as toasts that stay open until they are closed. The message of each toast contains the
 * notification's data as JSON.
 */
@Injectable({ providedIn: 'root' })
export class NoticeToasts {
  private readonly toastr = inject(ToastrService);

  showNoticeToast({ kind, record, title }: Notice): ShownNotice {
    makeRoomForToast(this.toastr);
    const { toastId, onAction, onHidden, toastRef } = this.toastr.show(JSON.stringify(record), title, {
      ...settings[kind],
      disableTimeOut: true,
      easeTime: 400,
      toastClass: 'call-info',
      positionClass: 'toast-top-right',
    })!;
    return {
      toastId,
      onAction: onAction as Observable<IncomingToastAction>,
      onHidden,
      close: () => toastRef.manualClose(),
    };
  }
}
