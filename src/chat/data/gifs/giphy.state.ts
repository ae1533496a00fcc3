import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { type Observable, catchError, of, tap } from 'rxjs';
import { type GiphyReply, toSizedGifs } from './giphy-reply';
import { GiphyService } from './giphy.service';
import * as GiphyActions from '../giphy.actions';
import { whileSame } from '~/core/api/while-same';
import type { Gif } from '~/core/models/gif';

export interface GiphyStateModel {
  gifs: Gif[];
}

type Context = StateContext<GiphyStateModel>;
type Page = Observable<GiphyReply | null>;

@State<GiphyStateModel>({ name: 'giphy', defaults: { gifs: [] } })
@Injectable()
export class GiphyState {
  private readonly giphy = inject(GiphyService);

  /** Counts the lists that were asked for: only pages of the last one are shown. */
  private listNumber = 0;

  @Selector()
  static gifs({ gifs }: GiphyStateModel) {
    return gifs;
  }

  @Action(GiphyActions.GetGifs)
  search(context: Context, { tag, count }: GiphyActions.GetGifs) {
    return this.begin(context, this.giphy.getGifs(tag, count));
  }

  @Action(GiphyActions.GetNextGifs)
  searchOn(context: Context, { tag, count, offset }: GiphyActions.GetNextGifs) {
    return this.extend(context, this.giphy.getNextGifs(tag, count, offset));
  }

  @Action(GiphyActions.GetTrendingGifs)
  getTrending(context: Context, { count }: GiphyActions.GetTrendingGifs) {
    return this.begin(context, this.giphy.getTrending(count));
  }

  @Action(GiphyActions.GetNextTrendingGifs)
  getMoreTrending(context: Context, { count, offset }: GiphyActions.GetNextTrendingGifs) {
    return this.extend(context, this.giphy.getNextTrending(count, offset));
  }

  private begin(context: Context, page: Page) {
    this.listNumber += 1;
    return this.show(context, page, () => []);
  }

  private extend(context: Context, page: Page) {
    return this.show(context, page, () => context.getState().gifs);
  }

  private show({ patchState, dispatch }: Context, page: Page, kept: () => Gif[]) {
    return page.pipe(
      catchError(() => of(null)),
      whileSame(() => this.listNumber),
      tap(reply => {
        if (Array.isArray(reply?.data)) patchState({ gifs: [...kept(), ...toSizedGifs(reply.data)] });
        else dispatch(new GiphyActions.ServiceError());
      }),
    );
  }
}
