import { Injectable, inject } from '@angular/core';
import { CurrentTeamMember } from './current-team-member';
import { OpenTeam } from './open-team';
import { into, listOf, unchanged } from '~/core/api/mapper';
import { OfflineApiService } from '~/core/api/offline-api.service';
import { Group } from '~/core/models/group';
import { ProgramInfo } from '~/core/models/program-info';

@Injectable({ providedIn: 'root' })
export class ProgramInfoApiService extends OfflineApiService {
  private readonly openTeam = inject(OpenTeam);

  get() {
    return this.httpGet('ProgramInfo', into(ProgramInfo));
  }

  getGroups() {
    return this.httpGet('GroupList/Get', listOf(Group));
  }

  getMembers() {
    return this.httpGet('ProgramUserList', listOf(CurrentTeamMember));
  }

  acceptTermsAndConditions() {
    return this.openTeam.sendTo(() => this.httpPut('ProgramInfo/AcceptTermsAndConditions', unchanged()));
  }
}
