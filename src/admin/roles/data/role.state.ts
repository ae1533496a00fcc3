import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { Action, type NgxsOnInit, Selector, State, type StateContext, Store } from '@ngxs/store';
import { patch } from '@ngxs/store/operators';
import { forkJoin, map, switchMap, tap } from 'rxjs';
import type { FeatureRecord } from './feature-record';
import { RoleAccessHelper } from './role-access.helper';
import type { RoleListItem } from './role-list-item';
import type { RoleFeatureGroup } from './role-matrix';
import { RoleProgram } from './role-program';
import type { RoleProgramAccess } from './role-program-access';
import type { RoleTileModel } from './role-tile-model';
import { RoleTileHelper } from './role-tile.helper';
import { saveRole } from './role-to-save';
import { RolesBinding } from './roles-binding';
import * as RolesActions from './roles.actions';
import { toggleAccessCheckbox } from './toggle-access-checkbox';
import { Failures } from '~/core/api/failures';
import { hasNameOf, lookInList } from '~/core/api/look-in-list';
import { PendingSaves } from '~/core/api/pending-saves';
import { type Creation, SingleCreation } from '~/core/api/single-creation';
import { whileSame } from '~/core/api/while-same';
import { NamedEntity } from '~/core/models/named-entity';
import type { TileModel } from '~/core/models/tile-model';
import { whilePageComes } from '~/core/navigation/while-page-comes';
import * as AuthActions from '~/core/session/auth.actions';
import { CurrentUserState } from '~/core/session/current-user.state';
import { forgetWithTeam } from '~/core/session/forget-with-team';
import { OpenTeam } from '~/core/session/open-team';
import { type FormRecord, emptyFormRecord } from '~/core/store/form-record';
import { putLast, removeItems, updateItems } from '~/core/store/list-operators';
import { whenEnded } from '~/core/store/when-ended';
import { CopyCreation } from '~/shared/directories/data/copy-creation';

export interface RoleStateModel {
  /** The template whose roles are open; not a number while the team's are. */
  roleTemplateId: number | null;
  roles: RoleTileModel[];
  /** The one loaded last, also while a new one is being set up. */
  role: RoleProgram;
  roleAccesses: RoleFeatureGroup[];
  /** What the matrix was read from, the features that are off included. */
  storedAccesses: RoleProgramAccess[];
  feature: FeatureRecord | null;
  assignUsers: TileModel[];
  roleForm: FormRecord<{ name: string | null }>;
}

type Context = StateContext<RoleStateModel>;

const draft = 'new';

const defaults: RoleStateModel = {
  roleTemplateId: null,
  roles: [],
  role: new RoleProgram(),
  roleAccesses: [],
  storedAccesses: [],
  feature: null,
  assignUsers: [],
  roleForm: { ...emptyFormRecord, model: {} },
};

/** The roles of the current team, or of one template. */
@State<RoleStateModel>({ name: 'roleState', defaults })
@Injectable()
export class RoleState implements NgxsOnInit {
  static readonly formPath = 'roleState.roleForm';

  private readonly binding = inject(RolesBinding);
  private readonly copies = new CopyCreation<RoleListItem>();
  private readonly creation = new SingleCreation<RoleProgram, RoleListItem>();
  private readonly failures = inject(Failures);
  private readonly openTeam = inject(OpenTeam);
  private readonly router = inject(Router);
  private readonly saves = inject(PendingSaves);
  private readonly store = inject(Store);
  private readonly tiles = inject(RoleTileHelper);
  private readonly translate = inject(TranslateService);
  private readonly forgetTeam = forgetWithTeam<RoleStateModel>(role => (role.roleTemplateId ? role : defaults));

  @Selector()
  static whole(state: RoleStateModel) {
    return state;
  }

  @Selector()
  static isTemplate({ roleTemplateId }: RoleStateModel) {
    return !!roleTemplateId;
  }

  @Selector()
  static roles({ roles }: RoleStateModel) {
    return roles;
  }

  @Selector()
  static role({ role }: RoleStateModel) {
    return role;
  }

  @Selector()
  static feature({ feature }: RoleStateModel) {
    return feature;
  }

  @Selector()
  static roleAccesses({ roleAccesses }: RoleStateModel) {
    return roleAccesses;
  }

  @Selector()
  static assignUsers({ assignUsers }: RoleStateModel) {
    return assignUsers;
  }

  ngxsOnInit(context: Context) {
    this.forgetTeam(context);
    this.translate.onLangChange.subscribe(() => context.dispatch(new RolesActions.AfterTranslateInitialized()));
  }

  @Action(RolesActions.SetRoleTemplateInAdminQv)
  onSetRoleTemplate({ getState, setState }: Context, { id }: RolesActions.SetRoleTemplateInAdminQv) {
    if (!Object.is(id, getState().roleTemplateId)) setState({ ...defaults, roleTemplateId: id });
  }

  @Action(RolesActions.RestoreRoles)
  onRestore({ setState }: Context, { payload }: RolesActions.RestoreRoles) {
    setState(payload);
  }

  /** An open role's tabs follow, and keep their ticks. */
  @Action(RolesActions.LoadFeature, { cancelUncompleted: true })
  onLoadFeature(context: Context, { id }: RolesActions.LoadFeature) {
    return this.binding.api.getFeature(id).pipe(
      this.whileOpen(context),
      tap(feature => {
        const { storedAccesses, roleAccesses } = context.getState();
        const records = [...storedAccesses, ...RoleAccessHelper.convertModel(roleAccesses)];
        context.patchState({ feature, roleAccesses: RoleAccessHelper.updateAccess(records, feature) });
      }),
    );
  }

  @Action(RolesActions.LoadListRoles, { cancelUncompleted: true })
  onLoadListRoles(context: Context, { id }: RolesActions.LoadListRoles) {
    return this.binding.api.getList(id).pipe(
      this.whileOpen(context),
      tap(roles => context.patchState({ roles: this.tiles.convertRoles(roles) })),
    );
  }

  @Action(RolesActions.AfterTranslateInitialized)
  onAfterTranslateInitialized({ getState, patchState }: Context) {
    patchState({ roles: this.tiles.convertRoles(getState().roles) });
  }

  /** Name and rights together: a page never shows, and saves, those of two roles. */
  @Action(RolesActions.LoadRole, { cancelUncompleted: true })
  onLoadRole(context: Context, { roleId }: RolesActions.LoadRole) {
    const { api } = this.binding;
    return forkJoin([api.get(roleId), api.getListAccess(roleId)]).pipe(
      whilePageComes(this.router),
      this.whileOpen(context),
      tap(([role, records]) => {
        const roleAccesses = RoleAccessHelper.updateAccess(records, context.getState().feature);
        context.patchState({ role, roleAccesses, storedAccesses: records ?? [] });
      }),
    );
  }

  @Action(RolesActions.SetupEmptyRole)
  onNewRole({ getState, patchState }: Context) {
    this.creation.forget(draft);
    patchState({ roleAccesses: RoleAccessHelper.getRolesFeature(getState().feature), storedAccesses: [] });
  }

  @Action(RolesActions.SelectAccessCheckbox)
  onSetSelect({ setState }: Context, { check, item, access }: RolesActions.SelectAccessCheckbox) {
    setState(patch({ roleAccesses: toggleAccessCheckbox(check, item, access) }));
  }

  @Action(RolesActions.GetListAssignUsersInRole, { cancelUncompleted: true })
  onGetListAssignUsers(context: Context, { id }: RolesActions.GetListAssignUsersInRole) {
    return this.binding.api.getAssignUsers(id).pipe(
      this.failures.say('ROLES.USERS_FAILED'),
      this.whileOpen(context),
      tap(users => context.patchState({ assignUsers: this.tiles.convertUsers(users) })),
    );
  }

  @Action(RolesActions.CreateRole)
  onCreateRole(context: Context) {
    const { api } = this.binding;
    const edited = { ...context.getState(), role: new RoleProgram(), storedAccesses: undefined };
    const templateId = edited.roleTemplateId!;
    const name = edited.roleForm.model?.name ?? '';
    const role = new RoleProgram({ name, accesses: RoleAccessHelper.convertModel(edited.roleAccesses) });
    const creation: Creation<RoleProgram, RoleListItem> = {
      ...lookInList(role, () => api.getList(templateId), hasNameOf, edited.roles),
      create: () => api.createRole(role, templateId),
      update: (_, stored) => saveRole(api, edited, stored.id).pipe(map(({ name }) => ({ ...stored, name }))),
    };
    return this.creation.store(draft, role, creation, this.teamOf(context)).pipe(
      this.failures.say('ROLES.SAVE_FAILED'),
      this.whileOpen(context),
      tap(created => this.add(context, created)),
    );
  }

  @Action(RolesActions.DuplicateRole)
  onDuplicateRole(context: Context, { roleId, roleName }: RolesActions.DuplicateRole) {
    const { api } = this.binding;
    const { roles, roleTemplateId } = context.getState();
    const name = this.translate.instant('ROLES.DUPLICATE', { label: roleName });
    const copying = {
      duplicate: () => api.duplicateRole(new NamedEntity({ id: roleId, name })),
      search: () => api.getList(roleTemplateId!),
      isListWhole: true,
    };
    return this.copies.copy({ id: roleId, name: roleName }, roles, copying, this.teamOf(context)).pipe(
      this.failures.say('ROLES.DUPLICATE_FAILED'),
      this.whileOpen(context),
      tap(copy => this.add(context, copy)),
    );
  }

  @Action(RolesActions.UpdateRole)
  onUpdateRole(context: Context) {
    const edited = context.getState();
    const { id } = edited.role;
    return this.saves.count(saveRole(this.binding.api, edited, id)).pipe(
      this.failures.say('ROLES.SAVE_FAILED'),
      this.whileOpen(context),
      tap(({ name }) => {
        context.setState(patch({ roles: updateItems<RoleTileModel>(tile => tile.id === id, { name }) }));
        tellSession(context, new AuthActions.UpdateProgramRoleName(new NamedEntity({ id, name })));
      }),
    );
  }

  @Action(RolesActions.DeleteRole)
  onDeleteRole(context: Context, { roleId }: RolesActions.DeleteRole) {
    return this.binding.api.deleteRole(roleId).pipe(
      this.failures.say('ROLES.DELETE_FAILED'),
      this.whileOpen(context),
      tap(() => {
        context.setState(patch({ roles: removeItems<RoleTileModel>(tile => tile.id === roleId) }));
        tellSession(context, new AuthActions.RemoveProgramRole(roleId));
      }),
    );
  }

  /** The moves change the counts whether or not the role goes; a list read earlier would bring it back. */
  @Action(RolesActions.UpdateAndDeleteRoles)
  onUpdateAndDeleteRoles(context: Context, { payload, roleId }: RolesActions.UpdateAndDeleteRoles) {
    const reload = () => context.getState().roleTemplateId || context.dispatch(new RolesActions.LoadListRoles(0));
    return this.binding.api.updateRoles?.(payload).pipe(
      this.failures.say('ROLES.DELETE_FAILED'),
      this.whileOpen(context),
      switchMap(() => context.dispatch(new RolesActions.DeleteRole(roleId)).pipe(whenEnded(reload))),
    );
  }

  private add(context: Context, role: RoleListItem) {
    context.setState(patch({ roles: putLast([this.tiles.converTileModel(role)]) }));
    tellSession(context, new AuthActions.ReloadProgramRoles());
  }

  /** A template is the same whichever team is open. */
  private teamOf({ getState }: Context) {
    return getState().roleTemplateId ? undefined : this.openTeam;
  }

  /** Drops a reply when the roles of another team or template are open by now. */
  private whileOpen<Reply>({ getState }: Context) {
    return whileSame<Reply>(
      () => getState().roleTemplateId || `team ${this.store.selectSnapshot(CurrentUserState.currentTeamId)}`,
    );
  }
}

/** The session lists the team's roles too; a template's are none of them. */
function tellSession({ getState, dispatch }: Context, action: object) {
  if (!getState().roleTemplateId) dispatch(action);
}
