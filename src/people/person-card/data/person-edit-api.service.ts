import { Injectable, inject } from '@angular/core';
import { PersonEditModel, PersonNotesModel } from './person-edit-model';
import { ErrorHandlingApiService } from '~/core/api/error-handling-api.service';
import { into, unchanged } from '~/core/api/mapper';
import { PersonDetails } from '~/core/models/person-details';
import { OpenTeam } from '~/core/session/open-team';

@Injectable({ providedIn: 'root' })
export class PersonEditApiService extends ErrorHandlingApiService {
  private readonly openTeam = inject(OpenTeam);

  getPerson(personId: number) {
    return this.httpGet<PersonDetails | null>(`PersonEdit/Get/${personId}`, into(PersonDetails));
  }

  updatePersonNotes(model: PersonNotesModel) {
    return this.httpPut('PersonEdit/UpdateNotes', into(PersonNotesModel), model);
  }

  updatePerson(model: PersonEditModel) {
    return this.httpPut<PersonEditModel | null>('PersonEdit/Update', into(PersonEditModel), model);
  }

  deletePerson(personId: number) {
    return this.openTeam.sendTo(() => this.httpDelete('AdminkelPerson', personId, unchanged()));
  }
}
