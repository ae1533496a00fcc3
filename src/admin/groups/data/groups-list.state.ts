import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Action, type NgxsOnInit, Selector, State, type StateContext, Store } from '@ngxs/store';
import { patch } from '@ngxs/store/operators';
import { tap } from 'rxjs';
import { GroupApiService } from './group-api.service';
import * as GroupsActions from './groups.actions';
import { askForLatest } from '~/core/api/ask-for-latest';
import { Failures } from '~/core/api/failures';
import { whileSame } from '~/core/api/while-same';
import { GroupKind } from '~/core/enums/people';
import type { Group } from '~/core/models/group';
import { askForTeam } from '~/core/session/ask-for-team';
import { CurrentUserState } from '~/core/session/current-user.state';
import { entitleGroup } from '~/core/session/entitle-group';
import { forgetWithTeam } from '~/core/session/forget-with-team';
import { OpenTeam } from '~/core/session/open-team';
import { putLast, removeItems } from '~/core/store/list-operators';
import { injectSuccessToast } from '~/core/toasts/success-toast';
import { CopyCreation } from '~/shared/directories/data/copy-creation';

export interface GroupsListStateModel {
  groups: Group[];
}

type Context = StateContext<GroupsListStateModel>;

/** The groups of the current team. */
@State<GroupsListStateModel>({ name: 'groupsListState', defaults: { groups: [] } })
@Injectable()
export class GroupsListState implements NgxsOnInit {
  private readonly api = inject(GroupApiService);
  private readonly copies = new CopyCreation<Group>();
  private readonly failures = inject(Failures);
  private readonly openTeam = inject(OpenTeam);
  private readonly store = inject(Store);
  private readonly translate = inject(TranslateService);
  private readonly successToast = injectSuccessToast();
  private readonly teamId = () => this.store.selectSnapshot(CurrentUserState.currentTeamId);
  private readonly forgetTeam = forgetWithTeam<GroupsListStateModel>(patch({ groups: [] }));

  @Selector()
  static groups({ groups }: GroupsListStateModel) {
    return groups;
  }

  ngxsOnInit(context: Context) {
    this.forgetTeam(context);
    this.translate.onLangChange.subscribe(() => context.dispatch(new GroupsActions.GroupsAfterTranslateInitialized()));
  }

  @Action(GroupsActions.LoadGroups)
  onLoadListWithMembers(context: Context) {
    const list = askForLatest(
      () => context.getState().groups,
      () => this.api.getList(),
    );
    return askForTeam(this.store, () => list).pipe(tap(groups => this.hold(context, groups ?? [])));
  }

  @Action(GroupsActions.GroupsAfterTranslateInitialized)
  onAfterTranslateInitialized(context: Context) {
    this.hold(context, context.getState().groups);
  }

  @Action(GroupsActions.DuplicateGroup)
  onDuplicateGroup({ getState, setState, dispatch }: Context, { groupId }: GroupsActions.DuplicateGroup) {
    const { groups } = getState();
    const source = groups.find(({ id }) => id === groupId);
    // The server knows the whole team's group by another name.
    const name = source?.groupType === GroupKind.Program ? '' : (source?.name ?? '');
    const copying = {
      duplicate: () => this.api.duplicateGroup(groupId),
      search: () => this.api.getList(),
      isListWhole: true,
    };
    return this.copies.copy({ id: groupId, name }, groups, copying, this.openTeam).pipe(
      this.failures.say('GROUPS.DUPLICATE_FAILED'),
      whileSame(this.teamId),
      tap(copy => {
        setState(patch({ groups: putLast([copy]) }));
        dispatch(this.successToast('TOASTR_NOTIFICATION.GROUP_DUPLICATE'));
      }),
    );
  }

  @Action(GroupsActions.DeleteGroup)
  onDeleteGroup({ setState, dispatch }: Context, { groupId }: GroupsActions.DeleteGroup) {
    return this.api.deleteGroup(groupId).pipe(
      this.failures.say('GROUPS.DELETE_FAILED'),
      tap(() => {
        setState(patch({ groups: removeItems<Group>(({ id }) => id === groupId) }));
        dispatch(this.successToast('TOASTR_NOTIFICATION.GROUP_DELETE'));
      }),
    );
  }

  private hold({ patchState }: Context, groups: Group[]) {
    patchState({ groups: groups.map(group => entitleGroup(group, this.translate)) });
  }
}
