import { Injectable, inject } from '@angular/core';
import { Action, State, type StateContext } from '@ngxs/store';
import { type Observable, tap } from 'rxjs';
import { keepOneGuardian, removeContact, replaceContact, withLatestGuardian } from './contact-list';
import { RelationApiService } from './relation-api.service';
import * as UserRelationsActions from './user-relations.actions';
import { Failures } from '~/core/api/failures';
import { whileSame } from '~/core/api/while-same';
import type { Relation } from '~/core/models/relation';
import { putLast } from '~/core/store/list-operators';
import type { LoadStatus } from '~/core/store/load-status';
import { injectSuccessToast } from '~/core/toasts/success-toast';

export interface UserRelationsStateModel {
  /** Whose contacts were asked for last. */
  ownerId: number | null;
  userRelations: Relation[];
  status: LoadStatus;
}

type Context = StateContext<UserRelationsStateModel>;
type ListChange = (contacts: Relation[]) => Relation[];

const defaults: UserRelationsStateModel = { ownerId: null, userRelations: [], status: 'loading' };

@State<UserRelationsStateModel>({ name: 'userRelationsState', defaults })
@Injectable()
export class UserRelationsState {
  private readonly userRelationApiService = inject(RelationApiService);
  private readonly failures = inject(Failures);
  private readonly successToast = injectSuccessToast();

  @Action(UserRelationsActions.LoadRelations, { cancelUncompleted: true })
  load({ getState, patchState }: Context, { personId }: UserRelationsActions.LoadRelations) {
    const { ownerId, userRelations } = getState();
    patchState({ ownerId: personId, userRelations: ownerId === personId ? userRelations : [], status: 'loading' });
    return this.userRelationApiService.get(personId).pipe(
      whileSame(() => getState().ownerId),
      tap({
        next: userRelations => patchState({ userRelations, status: 'loaded' }),
        error: () => patchState({ status: 'failed' }),
      }),
    );
  }

  @Action(UserRelationsActions.CreateRelation)
  create(context: Context, { model }: UserRelationsActions.CreateRelation) {
    return this.change(context, this.userRelationApiService.create(model), contact => putLast([contact])).pipe(
      tap(() => context.dispatch(this.successToast('TOASTR_NOTIFICATION.USER_SUCCESSFULLY_CREATED'))),
      this.failures.say('USERS.CONTACT_SAVE_FAILED'),
    );
  }

  @Action(UserRelationsActions.ChangeGuard)
  changeGuard(context: Context, { model }: UserRelationsActions.ChangeGuard) {
    return this.change(context, this.userRelationApiService.changeGuard(model), keepOneGuardian).pipe(
      this.failures.say('USERS.GUARDIAN_CHANGE_FAILED'),
    );
  }

  @Action(UserRelationsActions.DeleteRelation)
  delete(context: Context, { id }: UserRelationsActions.DeleteRelation) {
    return this.change(context, this.userRelationApiService.delete(id), () => removeContact(id)).pipe(
      tap(() => context.dispatch(this.successToast('TOASTR_NOTIFICATION.USER_SUCCESSFULLY_DELETED'))),
      this.failures.say('USERS.CONTACT_REMOVE_FAILED'),
    );
  }

  @Action(UserRelationsActions.UpdateRelation)
  update(context: Context, { model }: UserRelationsActions.UpdateRelation) {
    const latest = () => withLatestGuardian(model, context.getState().userRelations);
    const request = this.userRelationApiService.update(latest);
    return this.change(context, request, replaceContact, model.requestOwnerId).pipe(
      tap(() => context.dispatch(this.successToast('TOASTR_NOTIFICATION.USER_SUCCESSFULLY_SAVED'))),
      this.failures.say('USERS.CONTACT_SAVE_FAILED'),
    );
  }

  @Action(UserRelationsActions.ResetRelations)
  reset({ setState }: Context) {
    setState(defaults);
  }

  /** The reply goes on to whoever waits, but never into the list of another owner. */
  private change<Reply>(
    { getState, patchState }: Context,
    request: Observable<Reply>,
    changeOf: (reply: Reply) => ListChange,
    asked = getState().ownerId,
  ) {
    return request.pipe(
      tap(reply => {
        const { ownerId, userRelations } = getState();
        if (ownerId === asked) patchState({ userRelations: changeOf(reply)(userRelations) });
      }),
    );
  }
}
