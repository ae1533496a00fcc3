import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext, Store } from '@ngxs/store';
import { switchMap, tap } from 'rxjs';
import { ProgramFeaturesApiService } from './program-features-api.service';
import { ProgramFeaturesModel } from './program-features-model';
import { LoadProgramFeaturesModel, UpdateProgramFeaturesModel } from './program-features.actions';
import { whileSame } from '~/core/api/while-same';
import { askForTeam } from '~/core/session/ask-for-team';
import { CurrentUserState } from '~/core/session/current-user.state';
import { SetIsLoadedToFalse } from '~/core/session/features.actions';
import { changedFields } from '~/core/store/changed-fields';

export interface ProgramFeaturesStateModel {
  model: ProgramFeaturesModel | null;
}

type Context = StateContext<ProgramFeaturesStateModel>;

@State<ProgramFeaturesStateModel>({ name: 'programFeatures', defaults: { model: null } })
@Injectable()
export class ProgramFeaturesState {
  private readonly api = inject(ProgramFeaturesApiService);
  private readonly store = inject(Store);
  private readonly teamId = () => this.store.selectSnapshot(CurrentUserState.currentTeamId);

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
    const changes = changedFields(payload, getState().model);
    return this.api.get().pipe(
      whileSame(this.teamId),
      switchMap(latest => this.api.update(new ProgramFeaturesModel({ ...latest, ...changes }))),
      whileSame(this.teamId),
      tap(model => {
        patchState({ model });
        dispatch(new SetIsLoadedToFalse());
      }),
    );
  }
}
