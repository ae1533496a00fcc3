import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext, Store } from '@ngxs/store';
import { type Observable, type Subscription, dematerialize, filter, materialize, tap, timer } from 'rxjs';
import { FileParseApiService } from './file-parse-api.service';
import * as SlideSelectActions from './slide-select.actions';
import { whileSame } from '~/core/api/while-same';
import type { FileItem } from '~/core/models/file-item';
import { ParseTaskStatus } from '~/files/data/files.enums';
import { ParseTask } from '~/files/data/parse-task';

export interface SlideSelectStateModel {
  /** Of the last task that ended: they are the current one's only while it is at its end. */
  images: FileItem[];
  /** Null while a parse is being asked for. */
  task: ParseTask | null;
}

type Context = StateContext<SlideSelectStateModel>;

const pollPeriod = 5_000;

/** Has the server cut a document into slides, and follows the latest such task to its end. */
@State<SlideSelectStateModel>({ name: 'slideSelect', defaults: { images: [], task: null } })
@Injectable()
export class SlideSelectState {
  private readonly api = inject(FileParseApiService);
  private readonly store = inject(Store);
  private turn = 0;
  private nextPoll?: Subscription;

  @Selector()
  static images({ images }: SlideSelectStateModel) {
    return images;
  }

  @Selector()
  static task({ task }: SlideSelectStateModel) {
    return task;
  }

  @Action(SlideSelectActions.ParseFile)
  parseFile(context: Context, { file }: SlideSelectActions.ParseFile) {
    return this.begin(context, this.api.parseFile(file));
  }

  @Action(SlideSelectActions.ParseFileById)
  parseFileById(context: Context, { fileId }: SlideSelectActions.ParseFileById) {
    return this.begin(context, this.api.parseFileById(fileId));
  }

  @Action(SlideSelectActions.CheckSlideParsingStatus)
  check(context: Context, { taskId }: SlideSelectActions.CheckSlideParsingStatus) {
    if (taskId !== context.getState().task?.id) return;
    return this.follow(context, this.api.execute(taskId), task => {
      keep(context, task);
      if (task.taskStatus === ParseTaskStatus.End) context.dispatch(new SlideSelectActions.LoadSlidesByTaskId(task.id));
      else if (task.taskStatus !== ParseTaskStatus.Error) this.checkLater(task);
    });
  }

  @Action(SlideSelectActions.LoadSlidesByTaskId)
  loadSlides(context: Context, { taskId }: SlideSelectActions.LoadSlidesByTaskId) {
    if (taskId !== context.getState().task?.id) return;
    return this.follow(context, this.api.getSlides(taskId), images =>
      images.length ? context.patchState({ images }) : fail(context),
    );
  }

  @Action(SlideSelectActions.ForgetTask)
  forget({ patchState }: Context) {
    this.turn++;
    this.nextPoll?.unsubscribe();
    patchState({ task: null });
  }

  private begin(context: Context, request: Observable<ParseTask | null>) {
    this.forget(context);
    return this.follow(context, request, task => {
      keep(context, task);
      context.dispatch(new SlideSelectActions.CheckSlideParsingStatus(task.id));
    });
  }

  private checkLater({ id }: ParseTask) {
    this.nextPoll?.unsubscribe();
    this.nextPoll = timer(pollPeriod).subscribe(() =>
      this.store.dispatch(new SlideSelectActions.CheckSlideParsingStatus(id)),
    );
  }

  /** A failure ends the task as an error. Once it is forgotten neither reply nor failure counts. */
  private follow<Reply>(context: Context, request: Observable<Reply | null>, next: (reply: Reply) => void) {
    return request.pipe(
      materialize(),
      whileSame(() => this.turn),
      dematerialize(),
      filter(Boolean),
      tap({ next, error: () => fail(context) }),
    );
  }
}

function keep({ patchState }: Context, task: ParseTask) {
  patchState(task.taskStatus === ParseTaskStatus.End ? { task, images: [] } : { task });
}

function fail(context: Context) {
  keep(context, new ParseTask({ ...context.getState().task, taskStatus: ParseTaskStatus.Error }));
}
