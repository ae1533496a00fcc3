import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext, Store } from '@ngxs/store';
import { tap } from 'rxjs';
import { ProgramFeaturesApiService } from './program-features-api.service';
import { ProgramFeaturesModel } from './program-features-model';
import { LoadProgramFeaturesModel, UpdateProgramFeaturesModel } from './program-features.actions';
import { whileSame } from '~/core/api/while-same';
import { askForTeam } from '~/core/session/ask-for-team';
import { CurrentUserState } from '~/core/session/current-user.state';
import { SetIsLoadedToFalse } from '~/core/session/features.actions';

export interface ProgramFeaturesStateModel {
  model: ProgramFeaturesModel | null;
}

type Context = StateContext<ProgramFeaturesStateModel>;

const serversFields = [
  'id',
  'defaultDashboardLabel',
  'defaultCalendarLabel',
  'defaultRosterLabel',
  'defaultPositionsBoardLabel',
  'defaultQuizLabel',
  'defaultContentCreatorLabel',
] as const;

@State<ProgramFeaturesStateModel>({ name: 'programFeatures', defaults: { model: null } })
@Injectable()
export class ProgramFeaturesState {
  private readonly api = inject(ProgramFeaturesApiService);
  private readonly store = inject(Store);

  @Selector()
  static model({ model }: ProgramFeaturesStateModel) {
    return model;
  }

  @Action(LoadProgramFeaturesModel)
  load({ patchState }: Context) {
    return askForTeam(this.store, () => this.api.get()).pipe(tap(model => patchState({ model })));
  }

  @Action(UpdateProgramFeaturesModel)
  update({ getState, patchState, dispatch }: Context, { payload }: UpdateProgramFeaturesModel) {
    const held = Object.fromEntries(serversFields.map(field => [field, getState().model?.[field]]));
    return this.api.update(new ProgramFeaturesModel({ ...payload, ...held })).pipe(
      whileSame(() => this.store.selectSnapshot(CurrentUserState.currentTeamId)),
      tap(model => {
        patchState({ model });
        dispatch(new SetIsLoadedToFalse());
      }),
    );
  }
}
