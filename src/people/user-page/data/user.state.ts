import { Injectable, inject } from '@angular/core';
import { ResetForm, UpdateFormDirty } from '@ngxs/form-plugin';
import { Action, Selector, State, type StateContext, Store } from '@ngxs/store';
import { EMPTY, catchError, of, switchMap, tap } from 'rxjs';
import { AdminkelPersonApiService } from './adminkel-person-api.service';
import { GroupMembershipState } from './group-membership.state';
import * as UserContactsActions from './user-contacts.actions';
import { type EditedUser, permissionOf, recordToSave } from './user-record';
import * as UserActions from './user.actions';
import * as UsersActions from '~/admin/users/data/users.actions';
import { Failures } from '~/core/api/failures';
import { whileSame } from '~/core/api/while-same';
import { AppConstants } from '~/core/build/app-constants';
import type { PersonDetails } from '~/core/models/person-details';
import { NavigateTo } from '~/core/navigation/navigation.actions';
import { askForTeam } from '~/core/session/ask-for-team';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';
import { OpenTeam } from '~/core/session/open-team';
import { changedFields } from '~/core/store/changed-fields';
import { emptyFormRecord } from '~/core/store/form-record';
import { whenEnded } from '~/core/store/when-ended';
import { injectSuccessToast } from '~/core/toasts/success-toast';
import { FileApiService } from '~/files/data/file-api.service';
import { FieldImageUploaderSelectors } from '~/files/image-field/data/field-image-uploader.selectors';

export interface UserStateModel extends EditedUser {
  /** The files of the photos chosen on the page, oldest first. */
  userPhotoHistory: number[];
  isLoading: boolean;
}

type Context = StateContext<UserStateModel>;

const formPaths = ['user.userForm', 'user.permissionForm'];
const close = () => [new UserActions.ClearUserData(), new UserActions.CloseUser()];

@State<UserStateModel>({
  name: 'user',
  defaults: {
    user: null,
    userPermission: null,
    userPhotoHistory: [],
    isLoading: false,
    userForm: emptyFormRecord,
    permissionForm: emptyFormRecord,
  },
  children: [GroupMembershipState],
})
@Injectable()
export class UserState {
  private readonly api = inject(AdminkelPersonApiService);
  private readonly fileApi = inject(FileApiService);
  private readonly failures = inject(Failures);
  private readonly openTeam = inject(OpenTeam);
  private readonly store = inject(Store);
  private readonly successToast = injectSuccessToast();

  @Selector()
  static user({ user }: UserStateModel) {
    return user;
  }

  @Selector()
  static userPermission({ userPermission }: UserStateModel) {
    return userPermission;
  }

  @Selector()
  static userForm({ userForm }: UserStateModel) {
    return userForm;
  }

  @Selector()
  static permissionForm({ permissionForm }: UserStateModel) {
    return permissionForm;
  }

  @Selector([UserState, FieldImageUploaderSelectors.isUploading])
  static isLoading({ isLoading }: UserStateModel, isUploading: boolean) {
    return isLoading || isUploading;
  }

  /** The person shows also when their contacts can't be loaded: those have a failed look of their own. */
  @Action(UserActions.LoadProgramUser, { cancelUncompleted: true })
  onLoadProgramUser(context: Context, { payload }: UserActions.LoadProgramUser) {
    const end = () => context.patchState({ isLoading: false });
    context.patchState({ isLoading: true });
    return askForTeam(this.store, () => this.api.get(payload)).pipe(
      tap(user => this.show(context, user)),
      switchMap(() =>
        context.dispatch(new UserContactsActions.LoadUserContacts(payload)).pipe(catchError(() => EMPTY)),
      ),
      tap({ complete: end, error: end }),
    );
  }

  @Action(UserActions.SaveUser)
  onSaveUser(context: Context) {
    const { user: before, userPermission, permissionForm } = context.getState();
    if (!before) return;
    const isOwnRoleChanged =
      before.id === this.store.selectSnapshot(CurrentUserSelectors.userId) &&
      'roleId' in changedFields(permissionForm.model, userPermission);
    context.patchState({ isLoading: true });
    return this.update(context).pipe(
      this.failures.say('TOASTR_NOTIFICATION.USER_NOT_UPDATE', { keyWins: true }),
      switchMap(saved => {
        const isShown = context.getState().user?.id === saved.id;
        if (isShown) this.showSaved(context, saved);
        // The rights that the client holds are no longer the person's.
        if (isOwnRoleChanged) return context.dispatch(new NavigateTo(AppConstants.manageTeamsPath));
        const next = !before.email && saved.email ? [new UserActions.ShowInviteDialog()] : close();
        return this.reloadUsers(context, isShown ? next : []);
      }),
      switchMap(() => context.dispatch(this.successToast('TOASTR_NOTIFICATION.USER_UPDATE'))),
      whenEnded(() => context.patchState({ isLoading: false })),
    );
  }

  @Action(UserActions.StartInvite)
  onStartInvite(context: Context) {
    context.patchState({ isLoading: true });
    return this.update(context).pipe(
      this.failures.say('TOASTR_NOTIFICATION.USER_NOT_INVITE'),
      whileSame(() => context.getState().user?.id),
      tap(saved => this.show(context, saved)),
      switchMap(() => context.dispatch(new UserActions.InviteUser())),
      switchMap(() => this.reloadUsers(context)),
      whenEnded(() => context.patchState({ isLoading: false })),
    );
  }

  /** That it was sent is told by the hub. */
  @Action(UserActions.InviteUser)
  onInviteUser(context: Context) {
    const { userPermission } = context.getState();
    if (!userPermission) return;
    const { personId } = userPermission;
    context.patchState({ isLoading: true });
    return this.api.invite(personId).pipe(
      tap({ error: () => context.getState().user?.id === personId && context.dispatch(close()) }),
      this.failures.say('TOASTR_NOTIFICATION.USER_NOT_INVITE', { keyWins: true }),
      whileSame(() => context.getState().user?.id),
      switchMap(() => context.dispatch(close())),
      whenEnded(() => context.patchState({ isLoading: false })),
    );
  }

  @Action(UserActions.AddPhotoHistory)
  onAddPhotoHistory({ getState, patchState }: Context, { payload }: UserActions.AddPhotoHistory) {
    if (payload) patchState({ userPhotoHistory: [...getState().userPhotoHistory, payload] });
  }

  /** Nobody waits for the server to delete the surplus photos. */
  @Action(UserActions.ClearUserData)
  onClearUserData({ getState, patchState, dispatch }: Context) {
    const surplus = getState().userPhotoHistory.slice(0, -2);
    if (surplus.length) this.fileApi.delete(surplus);
    patchState({ userPhotoHistory: [] });
    return dispatch(formPaths.map(path => new ResetForm({ path })));
  }

  private update({ getState }: Context) {
    const edited = getState();
    const save = (latest: PersonDetails) => this.api.update(recordToSave(edited, latest));
    return this.openTeam.sendTo(save, this.api.get(edited.user!.id));
  }

  private show({ patchState }: Context, user: PersonDetails) {
    const teamId = this.store.selectSnapshot(CurrentUserSelectors.currentTeamId);
    patchState({ user, userPermission: permissionOf(user, teamId ?? undefined) });
  }

  private showSaved(context: Context, user: PersonDetails) {
    this.show(context, user);
    context.dispatch(formPaths.map(path => new UpdateFormDirty({ path, dirty: false })));
  }

  /** What was saved stays saved when the list can't be loaded. */
  private reloadUsers({ dispatch }: Context, before: object[] = []) {
    return dispatch([...before, new UsersActions.LoadUsers()]).pipe(catchError(() => of(undefined)));
  }
}
