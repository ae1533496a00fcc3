import { Injectable, inject } from '@angular/core';
import { MassUploadParseResult } from './mass-upload-parse-result';
import type { NewPerson } from '~/admin/users/data/user-rows';
import { BaseApiService } from '~/core/api/base-api.service';
import { into, unchanged } from '~/core/api/mapper';
import { OpenTeam } from '~/core/session/open-team';

/** On the plain layer: an ended session must not take the corrected rows off the screen. */
@Injectable({ providedIn: 'root' })
export class MassUploadApiService extends BaseApiService {
  private readonly openTeam = inject(OpenTeam);

  parseUsers(form: FormData) {
    return this.httpLightPost<MassUploadParseResult | null>('MassUpload/Users', into(MassUploadParseResult), form);
  }

  /** The hub tells when they are there. */
  inviteMultiUsers(persons: readonly NewPerson[]) {
    return this.httpPost('MassUploadUsers/InviteMultiUsers', unchanged(), persons);
  }

  sendInvites(personIds: number[]) {
    return this.openTeam.sendTo(() => this.httpPost('AdminkelPersonProgram/SendInvites', unchanged(), personIds));
  }
}
