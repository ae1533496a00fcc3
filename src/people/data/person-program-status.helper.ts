import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { PersonProgramStatus } from '~/core/enums/people';

const statusLabelKeys: Partial<Record<PersonProgramStatus, string>> = {
  [PersonProgramStatus.InviteNotSent]: 'INVITE_STATUS.NOT_SENT',
  [PersonProgramStatus.InvitePending]: 'INVITE_STATUS.PENDING',
  [PersonProgramStatus.Active]: 'INVITE_STATUS.ACCEPTED',
  [PersonProgramStatus.InviteDeclined]: 'INVITE_STATUS.DECLINED',
};

@Injectable({ providedIn: 'root' })
export class PersonProgramStatusHelper {
  private readonly translate = inject(TranslateService);

  /**
   * Returns the status of an invitation as translated text, for example "Accepted". Returns "" for any other status.
   */
  label(status: PersonProgramStatus | null | undefined): string {
    const key = statusLabelKeys[status!];
    return key ? this.translate.instant(key) : '';
  }
}
