import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { ErrorHandlingApiService } from '~/core/api/error-handling-api.service';
import { into, listOf, unchanged } from '~/core/api/mapper';
import { RequestQueue } from '~/core/api/request-queue';
import { withQuery } from '~/core/api/with-query';
import { ExistingUser } from '~/core/models/existing-user';
import { Relation } from '~/core/models/relation';
import { OpenTeam } from '~/core/session/open-team';

@Injectable({ providedIn: 'root' })
export class RelationApiService extends ErrorHandlingApiService {
  private readonly openTeam = inject(OpenTeam);
  /** Each of them also says who the guardian is. */
  private readonly changes = new RequestQueue();

  get(personId: number) {
    return this.httpGet(`Relation/${personId}`, listOf(Relation)).pipe(map(contacts => contacts ?? []));
  }

  getExistUser(email: string) {
    return this.httpGet<ExistingUser | null>(withQuery('Relation/GetExistUser', { email }), into(ExistingUser));
  }

  /** A contact of the signed-in person. */
  create(relation: Relation) {
    return this.httpPost('Relation', into(Relation), relation);
  }

  /** A contact of somebody else, made by the staff. */
  createRelation(relation: Relation) {
    return this.openTeam.sendTo(() => this.httpPost('Relation/CreateRelation', into(Relation), relation));
  }

  sendInvites(relation: Relation) {
    return this.openTeam.sendTo(() => this.httpPost('Relation/SendInvites', into(Relation), relation));
  }

  /** Takes the contact as it is: the server turns `isGuardian` over. There is one guardian, whoever is chosen last. */
  changeGuard(relation: Relation) {
    return this.change(() => this.httpPut('Relation/ChangeGuardian', into(Relation), relation));
  }

  /** Asks for the contact when its turn has come. */
  update(relation: () => Relation) {
    return this.change(() => this.httpPut('Relation', into(Relation), relation()));
  }

  delete(id: number) {
    return this.httpDelete('Relation', id, unchanged());
  }

  private change(send: () => Observable<Relation>) {
    return this.changes.add(send, save => this.saves.count(save));
  }
}
