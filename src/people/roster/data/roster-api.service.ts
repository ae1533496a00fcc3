import { Injectable, inject } from '@angular/core';
import { rosterPath } from './first-requests';
import { type RosterChange, RosterPerson } from './roster-person';
import { ErrorHandlingApiService } from '~/core/api/error-handling-api.service';
import { listOf, unchanged } from '~/core/api/mapper';
import { OpenTeam } from '~/core/session/open-team';

@Injectable({ providedIn: 'root' })
export class RosterApiService extends ErrorHandlingApiService {
  private readonly openTeam = inject(OpenTeam);

  getPersons() {
    return this.httpGet<RosterPerson[] | null>(rosterPath, listOf(RosterPerson));
  }

  updatePersons(changes: RosterChange[]) {
    return this.openTeam.sendTo(() => this.httpPut(rosterPath, unchanged(), changes));
  }

  download(body: unknown) {
    return this.httpPostBlob('Roster/Download', body);
  }

  print(body: unknown) {
    return this.httpPostBlob('Roster/Print', body);
  }
}
