import { Injectable, inject } from '@angular/core';
import {
  Action,
  type ActionType,
  Actions,
  type NgxsOnInit,
  Selector,
  State,
  type StateContext,
  Store,
  ofActionSuccessful,
} from '@ngxs/store';
import { filter, tap } from 'rxjs';
import { askForTeam } from './ask-for-team';
import { ReloadProgramRoles } from './auth.actions';
import type { CurrentTeamMember } from './current-team-member';
import * as CurrentTeamActions from './current-team.actions';
import * as CurrentUserActions from './current-user.actions';
import { CurrentUserState } from './current-user.state';
import { ProgramInfoApiService } from './program-info-api.service';
import { teamLeft } from './team-left';
import { LoadAllDashboardConversations } from '~/chat/data/dashboard-conversations.actions';
import { SharedRequests } from '~/core/api/shared-requests';
import { SortHelper } from '~/core/helpers/sort.helper';
import { ProgramInfo } from '~/core/models/program-info';
import { FirstPage } from '~/core/start/first-page';
import { type LoadStatus, followLoad } from '~/core/store/load-status';
import { HubAddOrUpdateProgram, HubDeleteProgram, HubSetProgram, HubSynchronization } from '~/hub/hub.actions';

export interface CurrentTeamStateModel {
  current: ProgramInfo | null;
  /** Sorted by name. */
  members: CurrentTeamMember[];
  membersStatus: LoadStatus;
}

type Context = StateContext<CurrentTeamStateModel>;

@State<CurrentTeamStateModel>({
  name: 'currentTeamState',
  defaults: { current: null, members: [], membersStatus: 'loading' },
})
@Injectable()
export class CurrentTeamState implements NgxsOnInit {
  private readonly api = inject(ProgramInfoApiService);
  private readonly sharedRequests = inject(SharedRequests);
  private readonly store = inject(Store);
  private readonly actions$ = inject(Actions);
  private readonly firstPage = inject(FirstPage);

  @Selector()
  static team({ current }: CurrentTeamStateModel) {
    return current;
  }

  @Selector()
  static teamLogo({ current }: CurrentTeamStateModel) {
    return current?.logo ?? null;
  }

  @Selector()
  static ownerId({ current }: CurrentTeamStateModel) {
    return current?.ownerId ?? 0;
  }

  @Selector()
  static members({ members }: CurrentTeamStateModel) {
    return members;
  }

  @Selector()
  static membersStatus({ membersStatus }: CurrentTeamStateModel) {
    return membersStatus;
  }

  @Selector()
  static membersCount({ members }: CurrentTeamStateModel) {
    return members.length;
  }

  ngxsOnInit({ dispatch }: Context) {
    // A path names no team: what was asked in the former one must not answer for this one.
    teamLeft(this.store).subscribe(() => this.sharedRequests.closeAll());
    const after = (...actions: ActionType[]) => this.actions$.pipe(ofActionSuccessful(...actions));
    after(CurrentUserActions.LoadCurrentUser, LoadAllDashboardConversations).subscribe(() =>
      dispatch(new CurrentTeamActions.InitialLoadUserCurrentTeam()),
    );
    after(CurrentUserActions.SetCurrentTeamForUser, HubSetProgram).subscribe(() =>
      dispatch(new CurrentTeamActions.LoadUserCurrentTeam()),
    );
    after(CurrentUserActions.RefreshUserPrincipal, HubDeleteProgram)
      .pipe(filter(() => this.holdsAnotherTeam()))
      .subscribe(() => dispatch([new CurrentTeamActions.LoadUserCurrentTeam(), new ReloadProgramRoles()]));
    after(CurrentTeamActions.InitialLoadUserCurrentTeam).subscribe(() =>
      this.firstPage.afterwards(() => dispatch(new CurrentTeamActions.InitialLoadMembersOfCurrentTeam())),
    );
    after(CurrentTeamActions.LoadUserCurrentTeam).subscribe(() =>
      this.firstPage.afterwards(() => dispatch(new CurrentTeamActions.LoadMembersOfCurrentTeam())),
    );
  }

  @Action(CurrentTeamActions.InitialLoadUserCurrentTeam)
  initialLoad({ getState, dispatch }: Context) {
    if (getState().current && !this.holdsAnotherTeam()) return;
    return dispatch(new CurrentTeamActions.LoadUserCurrentTeam());
  }

  @Action(CurrentTeamActions.LoadUserCurrentTeam)
  load(context: Context) {
    return askForTeam(
      this.store,
      () => this.api.get(),
      team => team?.id,
    ).pipe(tap(team => open(context, team)));
  }

  @Action(CurrentTeamActions.InitialLoadMembersOfCurrentTeam)
  initialLoadMembers({ getState, dispatch }: Context) {
    if (getState().members.length) return;
    return dispatch(new CurrentTeamActions.LoadMembersOfCurrentTeam());
  }

  @Action(CurrentTeamActions.LoadMembersOfCurrentTeam)
  loadMembers(context: Context) {
    return askForTeam(this.store, () => this.api.getMembers()).pipe(
      tap(members => context.patchState({ members: [...(members ?? [])].sort(SortHelper.compareByNameFn) })),
      followLoad(context, 'membersStatus'),
    );
  }

  @Action(CurrentTeamActions.AcceptTermsAndConditionsForTheCurrentTeam)
  acceptTerms(context: Context) {
    const accepted = context.getState().current;
    return this.api.acceptTermsAndConditions().pipe(
      tap(() => {
        if (accepted) change(context, { id: accepted.id, isTermsAndConditionsAccepted: true });
      }),
    );
  }

  @Action(HubAddOrUpdateProgram)
  update(context: Context, { payload }: HubAddOrUpdateProgram) {
    change(context, payload);
  }

  @Action(HubSynchronization)
  synchronize(context: Context, { payload }: HubSynchronization) {
    payload?.programs?.forEach(team => change(context, team));
    if (this.holdsAnotherTeam()) context.dispatch(new CurrentTeamActions.LoadUserCurrentTeam());
  }

  private holdsAnotherTeam() {
    const team = this.store.selectSnapshot(CurrentTeamState.team);
    const teamId = this.store.selectSnapshot(CurrentUserState.currentTeamId);
    return !!team && !!teamId && team.id !== teamId;
  }
}

function open({ getState, patchState, dispatch }: Context, team: ProgramInfo | null) {
  if (getState().current?.id === team?.id) {
    patchState({ current: team });
    return;
  }
  patchState({ current: team, members: [], membersStatus: 'loading' });
  dispatch(new CurrentTeamActions.CurrentTeamChanged());
}

/** Changes to another team than the held one don't concern it. */
function change({ getState, patchState }: Context, changes: Partial<ProgramInfo>) {
  const { current } = getState();
  if (current && current.id === changes.id) patchState({ current: new ProgramInfo({ ...current, ...changes }) });
}
