import { Injectable, inject } from '@angular/core';
import { Action, type NgxsOnInit, Selector, State, type StateContext, Store } from '@ngxs/store';
import { patch } from '@ngxs/store/operators';
import { tap } from 'rxjs';
import { askForTeam } from './ask-for-team';
import { CurrentUserState } from './current-user.state';
import { ExternalLinksApiService } from './external-links-api.service';
import * as ExternalLinksActions from './external-links.actions';
import { LoadFeaturesForUser } from './features.actions';
import { forgetWithTeam } from './forget-with-team';
import { OpenTeam } from './open-team';
import { whileSame } from '~/core/api/while-same';
import { ExternalLink } from '~/core/models/external-link';
import { changedFields } from '~/core/store/changed-fields';
import { HubUpdateExternalLinkModels } from '~/hub/hub.actions';

export interface ExternalLinksStateModel {
  externalLinks: ExternalLink[];
}

type Context = StateContext<ExternalLinksStateModel>;

@State<ExternalLinksStateModel>({ name: 'externalLinksState', defaults: { externalLinks: [] } })
@Injectable()
export class ExternalLinksState implements NgxsOnInit {
  readonly ngxsOnInit = forgetWithTeam<ExternalLinksStateModel>(patch({ externalLinks: [] }));

  static readonly maxAllowedLinks = 3;
  private readonly api = inject(ExternalLinksApiService);
  private readonly openTeam = inject(OpenTeam);
  private readonly store = inject(Store);

  @Selector()
  static externalLinks({ externalLinks }: ExternalLinksStateModel) {
    return externalLinks;
  }

  @Action(ExternalLinksActions.GetExternalLinks)
  load({ patchState }: Context) {
    return askForTeam(this.store, () => this.api.get()).pipe(
      tap(links => patchState({ externalLinks: fillUp(links ?? []) })),
    );
  }

  @Action(ExternalLinksActions.SaveExternalLinks)
  save({ getState, patchState }: Context, { externalLinks }: ExternalLinksActions.SaveExternalLinks) {
    const loaded = inOrder(getState().externalLinks);
    const changes = externalLinks.map((link, place) => changedFields(link, loaded[place]));
    const send = (latest: ExternalLink[]) =>
      this.api.save(
        inOrder(fillUp(latest ?? [])).map((link, place) => new ExternalLink({ ...link, ...changes[place] })),
      );
    return this.openTeam.sendTo(send, this.api.get()).pipe(
      whileSame(() => this.store.selectSnapshot(CurrentUserState.currentTeamId)),
      tap(saved => patchState({ externalLinks: saved })),
    );
  }

  @Action(LoadFeaturesForUser)
  follow({ dispatch }: Context) {
    dispatch(new ExternalLinksActions.GetExternalLinks());
  }

  @Action(HubUpdateExternalLinkModels)
  replace({ patchState }: Context, { payload }: HubUpdateExternalLinkModels) {
    patchState({ externalLinks: fillUp(payload) });
  }
}

/** A link has no other name than its place. */
export function inOrder(links: readonly ExternalLink[]) {
  return links.toSorted((a, b) => (a.indexNumber ?? 0) - (b.indexNumber ?? 0));
}

/** The settings page shows a row for each allowed link, used or not. */
function fillUp(links: ExternalLink[]) {
  const missing = Math.max(0, ExternalLinksState.maxAllowedLinks - links.length);
  return [
    ...links,
    ...Array.from({ length: missing }, (_, indexNumber) => new ExternalLink({ indexNumber, isEnabled: false })),
  ];
}
