import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext, Store } from '@ngxs/store';
import { tap } from 'rxjs';
import { askForTeam } from './ask-for-team';
import { CurrentUserState } from './current-user.state';
import { FeaturesApiService } from './features-api.service';
import * as FeaturesActions from './features.actions';
import * as TeamsActions from './teams.actions';
import { TeamsState } from './teams.state';
import { ProgramFeatures } from '~/core/models/program-features';
import { HubSynchronization, HubUpdateProgramFeatures } from '~/hub/hub.actions';

export interface FeatureStateModel {
  /** Switches and labels of the current team's features; without a field until they are known. */
  feature: ProgramFeatures;
  isLoaded: boolean;
}

type Context = StateContext<FeatureStateModel>;

@State<FeatureStateModel>({ name: 'featureState', defaults: { feature: new ProgramFeatures(), isLoaded: false } })
@Injectable()
export class FeatureState {
  private readonly api = inject(FeaturesApiService);
  private readonly store = inject(Store);

  @Selector()
  static feature({ feature }: FeatureStateModel) {
    return feature;
  }

  @Action(FeaturesActions.InitialLoadFeaturesForUser)
  initialLoad({ getState, dispatch }: Context) {
    const { feature, isLoaded } = getState();
    const teamId = this.store.selectSnapshot(CurrentUserState.currentTeamId);
    if (isLoaded && !isEmpty(feature) && (!teamId || feature.programId === teamId)) return;
    return dispatch(new FeaturesActions.LoadFeaturesForUser());
  }

  @Action(FeaturesActions.LoadFeaturesForUser)
  load({ patchState }: Context) {
    return askForTeam(
      this.store,
      () => this.api.get(),
      feature => feature?.programId,
    ).pipe(tap(feature => patchState({ feature: feature ?? new ProgramFeatures(), isLoaded: true })));
  }

  @Action(FeaturesActions.SetAllFeaturesDisabled)
  disableAll({ patchState }: Context) {
    patchState({ feature: new ProgramFeatures() });
  }

  @Action([FeaturesActions.SetIsLoadedToFalse, FeaturesActions.SetAllFeaturesDisabled])
  askAgainNextTime({ patchState }: Context) {
    patchState({ isLoaded: false });
  }

  @Action(HubUpdateProgramFeatures)
  update({ patchState }: Context, { payload }: HubUpdateProgramFeatures) {
    if (payload.programId !== this.store.selectSnapshot(CurrentUserState.currentTeamId)) return;
    const chatInAnyProgramEnabled = this.store.selectSnapshot(TeamsState.teams).some(team => team.isChatEnabled);
    patchState({ feature: new ProgramFeatures({ ...payload, chatInAnyProgramEnabled }) });
  }

  @Action(HubSynchronization)
  synchronize({ getState, patchState }: Context, { payload }: HubSynchronization) {
    const { id, chatInAnyProgramEnabled } = getState().feature;
    const update = id && payload?.programFeatures?.find(features => Number(features.id) === Number(id));
    if (update) patchState({ feature: new ProgramFeatures({ ...update, chatInAnyProgramEnabled }) });
  }

  @Action(TeamsActions.ChangeAllowingChatForUser)
  allowChat({ getState, patchState }: Context, { chatInAnyProgramEnabled }: TeamsActions.ChangeAllowingChatForUser) {
    patchState({ feature: new ProgramFeatures({ ...getState().feature, chatInAnyProgramEnabled }) });
  }
}

function isEmpty(feature: ProgramFeatures) {
  return Object.keys(feature).length === 0;
}
