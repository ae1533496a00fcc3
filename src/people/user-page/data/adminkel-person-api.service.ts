import { Injectable, inject } from '@angular/core';
import { ErrorHandlingApiService } from '~/core/api/error-handling-api.service';
import { into, listOf, unchanged } from '~/core/api/mapper';
import { Group } from '~/core/models/group';
import { PersonDetails } from '~/core/models/person-details';
import { OpenTeam } from '~/core/session/open-team';
import { toPersonBody } from '~/people/data/person-body';
import { PersonInfo } from '~/shared/people/person-info';

export interface PersonGroupsAssign {
  /** The person's. */
  id: number;
  /** Every group that the person is to belong to. */
  featureIds: number[];
}

@Injectable({ providedIn: 'root' })
export class AdminkelPersonApiService extends ErrorHandlingApiService {
  private readonly openTeam = inject(OpenTeam);

  get(personId: number) {
    return this.httpGet(`AdminkelPerson/${personId}`, into(PersonDetails));
  }

  getContact(personId: number) {
    return this.httpGet(`PersonInfo/${personId}`, into(PersonInfo));
  }

  invite(personId: number) {
    return this.openTeam.sendTo(() => this.httpPost('AdminkelPersonProgram/SendInvites', unchanged(), [personId]));
  }

  update(person: PersonDetails) {
    return this.httpPut('AdminkelPerson', into(PersonDetails), toPersonBody(person));
  }

  /** Answers with every group of the team. */
  updateUserGroups(model: PersonGroupsAssign) {
    return this.httpPut('GroupAssign', listOf(Group), model);
  }
}
