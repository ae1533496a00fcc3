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
import { OpenTeam } from '~/core/session/open-team';
import { changedFields } from '~/core/store/changed-fields';

export interface ProgramFeaturesStateModel {
  model: ProgramFeaturesModel | null;
}

type Context = StateContext<ProgramFeaturesStateModel>;

@State<ProgramFeaturesStateModel>({ name: 'programFeatures', defaults: { model: null } })
@Injectable()
export class ProgramFeaturesState {
  private readonly api = inject(ProgramFeaturesApiService);
  private readonly openTeam = inject(OpenTeam);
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
    const changes = changedFields(payload, getState().model);
    const save = (latest: ProgramFeaturesModel) => this.api.update(new ProgramFeaturesModel({ ...latest, ...changes }));
    return this.openTeam.sendTo(save, this.api.get()).pipe(
      whileSame(() => this.store.selectSnapshot(CurrentUserState.currentTeamId)),
      tap(model => {
        patchState({ model });
        dispatch(new SetIsLoadedToFalse());
      }),
    );
  }
}
