import { Injectable, inject } from '@angular/core';
import type { PersonRoleChange } from '~/admin/roles/data/person-role-change';
import { ErrorHandlingApiService } from '~/core/api/error-handling-api.service';
import { into, listOf, unchanged } from '~/core/api/mapper';
import { NamedEntity } from '~/core/models/named-entity';
import { ProgramLocation } from '~/core/models/program-location';
import { TileModel } from '~/core/models/tile-model';
import { OpenTeam } from '~/core/session/open-team';
import { PersonInfo } from '~/shared/people/person-info';
import { ProgramSettings } from '~/teams/data/program-settings';

/** No call names a team: the server takes the person's current one. */
@Injectable({ providedIn: 'root' })
export class AdminkelProgramApiService extends ErrorHandlingApiService {
  private readonly openTeam = inject(OpenTeam);

  getCurrentTeam() {
    return this.httpGet('AdminkelProgram/GetCurrent', into(ProgramSettings));
  }

  /** Answers with the roles that join without approval. */
  getRoleProgramApproval() {
    return this.httpGet<NamedEntity[] | null>('AdminkelProgram/GetRoleProgramApproval', listOf(NamedEntity));
  }

  updateRoleProgramApproval(roles: NamedEntity[]) {
    return this.openTeam.sendTo(() =>
      this.httpPut<NamedEntity[] | null>('AdminkelProgram/UpdateRoleProgramApproval', listOf(NamedEntity), roles),
    );
  }

  updateTeam(program: ProgramSettings) {
    return this.openTeam.sendTo(() => this.httpPut('AdminkelProgram/UpdateSettings', into(ProgramSettings), program));
  }

  changeOwnerTeam(change: PersonRoleChange) {
    return this.openTeam.sendTo(() => this.httpPut('AdminkelProgram/ChangeOwner', unchanged(), change));
  }

  getTeamUsers() {
    return this.httpGet<TileModel[] | null>('ProgramStaffList/GetTeamUsers', listOf(TileModel));
  }

  getPersonInfo(id: number) {
    return this.httpGet(`PersonInfo/${id}`, into(PersonInfo));
  }

  getProgramLocation() {
    return this.httpGet<ProgramLocation | null>('ProgramLocation/GetProgramLocation', into(ProgramLocation));
  }
}
