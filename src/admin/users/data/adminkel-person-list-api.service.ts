import { Injectable, inject } from '@angular/core';
import type { NewPerson } from './user-rows';
import { ErrorHandlingApiService } from '~/core/api/error-handling-api.service';
import { listOf, unchanged } from '~/core/api/mapper';
import type { ListSearchFilter } from '~/core/models/list-search-filter';
import { OpenTeam } from '~/core/session/open-team';
import { PersonListEntry } from '~/shared/people/person-list-entry';

@Injectable({ providedIn: 'root' })
export class AdminkelPersonListApiService extends ErrorHandlingApiService {
  private readonly openTeam = inject(OpenTeam);

  get(request: ListSearchFilter) {
    return this.httpLightPost<PersonListEntry[] | null>('AdminkelPersonList', listOf(PersonListEntry), request);
  }

  delete(ids: number[]) {
    return this.httpPost('AdminkelPersonList/Delete', unchanged(), ids);
  }

  includesOwner(ids: number[], programId: number) {
    return this.httpLightPost(`AdminkelPersonProgram/CheckForOwner/${programId}`, unchanged<boolean>(), ids);
  }

  /** The hub tells when they are there. */
  invite(rows: readonly NewPerson[]) {
    return this.httpPost('MassUploadUsers/InviteMultiUsers', unchanged(), rows);
  }

  inviteByPersonIds(ids: number[]) {
    return this.openTeam.sendTo(() => this.httpPost('AdminkelPersonProgram/SendInvitesByPersonIds', unchanged(), ids));
  }

  print(request: ListSearchFilter) {
    return this.httpPostBlob('AdminkelPerson/Print', request);
  }

  agreeWithCoppa(personId: number) {
    return this.httpGet(`AdminkelPerson/AgreeWithCoppa/${personId}`, unchanged());
  }
}
