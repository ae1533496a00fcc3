import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext, Store } from '@ngxs/store';
import { CreateTeamRequest } from './create-team-request';
import { CreateNewTeam } from './team-creation.actions';
import { Failures } from '~/core/api/failures';
import { isRefusal } from '~/core/api/is-refusal';
import { ProgramLocation } from '~/core/models/program-location';
import { UpdateCanCreateProgramFlag } from '~/core/session/current-user.actions';
import { CreateTeam } from '~/core/session/teams.actions';
import { type FormRecord, emptyFormRecord } from '~/core/store/form-record';

export interface TeamCreationStateModel {
  teamForm: FormRecord<{ name: string; largeLogo: string | null; templateId: number }>;
}

@State<TeamCreationStateModel>({ name: 'teamCreationState', defaults: { teamForm: emptyFormRecord } })
@Injectable()
export class TeamCreationState {
  static readonly formPath = 'teamCreationState.teamForm';

  private readonly store = inject(Store);
  private readonly failures = inject(Failures);

  @Selector()
  static largeLogo({ teamForm }: TeamCreationStateModel) {
    return teamForm.model?.largeLogo;
  }

  @Action(CreateNewTeam)
  create({ getState, dispatch }: StateContext<TeamCreationStateModel>) {
    const program = {
      ...getState().teamForm.model,
      id: 0,
      isActive: true,
      createTime: 0,
      updateTime: 0,
      indexNumber: 0,
      programLocation: new ProgramLocation(),
      isPermanentlyDeleted: false,
    };
    dispatch(new CreateTeam(new CreateTeamRequest({ program }))).subscribe({ error: failure => this.fail(failure) });
  }

  /** Told here, because the form may have been closed meanwhile. */
  private fail(failure: object) {
    if (!isRefusal(failure)) return this.failures.tell(failure, 'TEAMS_MANAGEMENT.CREATE_TEAM.FAILED');
    this.store.dispatch(new UpdateCanCreateProgramFlag(false));
    this.failures.tell(failure, 'TEAMS_MANAGEMENT.CREATE_TEAM.DENIED', { keyWins: true });
  }
}
