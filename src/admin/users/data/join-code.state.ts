import { Injectable, inject } from '@angular/core';
import { Action, type NgxsOnInit, Selector, State, type StateContext, Store } from '@ngxs/store';
import { patch } from '@ngxs/store/operators';
import { type Observable, map, tap } from 'rxjs';
import { JoinCodeApiService } from './join-code-api.service';
import * as JoinCodeActions from './join-code.actions';
import { unlessArrived } from '~/core/api/unless-arrived';
import { whileSame } from '~/core/api/while-same';
import type { JoinCode } from '~/core/models/join-code';
import { askForTeam } from '~/core/session/ask-for-team';
import { CurrentUserState } from '~/core/session/current-user.state';
import { forgetWithTeam } from '~/core/session/forget-with-team';

export interface JoinCodeStateModel {
  code: JoinCode | null;
}

type Context = StateContext<JoinCodeStateModel>;

@State<JoinCodeStateModel>({ name: 'joinCode', defaults: { code: null } })
@Injectable()
export class JoinCodeState implements NgxsOnInit {
  readonly ngxsOnInit = forgetWithTeam<JoinCodeStateModel>(patch({ code: null }));

  private readonly api = inject(JoinCodeApiService);
  private readonly store = inject(Store);

  @Selector()
  static code({ code }: JoinCodeStateModel) {
    return code;
  }

  @Action(JoinCodeActions.LoadJoinCode)
  load({ patchState }: Context) {
    return askForTeam(this.store, () => this.api.get()).pipe(tap(code => patchState({ code })));
  }

  @Action(JoinCodeActions.CreateJoinCode)
  create(context: Context) {
    return this.hold(context, this.api.create());
  }

  @Action(JoinCodeActions.UpdateJoinCode)
  update(context: Context, { model }: JoinCodeActions.UpdateJoinCode) {
    return this.hold(context, this.api.update(model));
  }

  @Action(JoinCodeActions.GenerateNewJoinCode)
  generateNew(context: Context) {
    const { code } = context.getState();
    return code ? this.hold(context, this.api.generateNew(code)) : undefined;
  }

  private hold({ getState, patchState, dispatch }: Context, reply: Observable<JoinCode>) {
    const former = getState().code?.code;
    const isRenewed = () =>
      dispatch(new JoinCodeActions.LoadJoinCode()).pipe(map(() => getState().code?.code !== former));
    return reply.pipe(
      whileSame(() => this.store.selectSnapshot(CurrentUserState.currentTeamId)),
      tap(code => patchState({ code })),
      unlessArrived(isRenewed),
    );
  }
}
