import type { HttpErrorResponse } from '@angular/common/http';
import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { Action, type NgxsOnInit, Selector, State, type StateContext, Store } from '@ngxs/store';
import { patch } from '@ngxs/store/operators';
import { tap, timer } from 'rxjs';
import { FileManagerApiService } from './file-manager-api.service';
import { SaveRecentFiles } from './files.actions';
import { FileOperationType, UploadOperationStatus } from './files.enums';
import * as OperationsActions from './operations.actions';
import { Failures } from '~/core/api/failures';
import type { FileOperation } from '~/core/models/file-operation';
import { forgetWithTeam } from '~/core/session/forget-with-team';
import { FileManagerSetError } from '~/files/library/data/file-manager.actions';

export interface OperationsStateModel {
  /** A poll is scheduled or running. */
  isInProgress: boolean;
  operations: FileOperation[];
}

type Context = StateContext<OperationsStateModel>;

const pollDelay = 5000;

/** Downloads of library files. Several at once the server packs first, and is asked until it has. */
@State<OperationsStateModel>({ name: 'operationsState', defaults: { isInProgress: false, operations: [] } })
@Injectable()
export class OperationsState implements NgxsOnInit {
  readonly ngxsOnInit = forgetWithTeam<OperationsStateModel>(patch({ operations: [] }));

  private readonly api = inject(FileManagerApiService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly failures = inject(Failures);
  private readonly store = inject(Store);
  private readonly translate = inject(TranslateService);

  @Selector()
  static operations(state: OperationsStateModel) {
    return state.operations;
  }

  @Action(OperationsActions.DownloadSingleFile)
  downloadFile({ dispatch }: Context, { payload: id, name, mimeType }: OperationsActions.DownloadSingleFile) {
    this.api.downloadFile(id, name, mimeType);
    dispatch(new SaveRecentFiles([id]));
  }

  @Action(OperationsActions.DownloadMulti)
  startArchive({ dispatch, getState, patchState }: Context, { payload: ids }: OperationsActions.DownloadMulti) {
    return this.api.downloadMulti(ids).pipe(
      this.failures.say('FM.MESSAGE.ARCHIVE_FAILED'),
      tap(operation => {
        patchState({ operations: [...without(getState().operations, [operation]), operation] });
        dispatch([new OperationsActions.StartOperationsProcessing(pollDelay), new SaveRecentFiles(ids)]);
      }),
    );
  }

  @Action(OperationsActions.StartOperationsProcessing)
  startPolling(context: Context, { delay }: OperationsActions.StartOperationsProcessing) {
    if (!context.getState().isInProgress) this.schedulePoll(context, delay);
  }

  @Action(OperationsActions.GetOperations)
  poll(context: Context) {
    const known = context.getState().operations;
    return this.api.getOperations().pipe(
      tap({
        next: reply => {
          const listed = (reply ?? []).filter(({ operationType }) => operationType === FileOperationType.Download);
          // The reply may be older than an archive that was started while it was on its way.
          const newer = without(context.getState().operations, [...known, ...listed]);
          this.follow(context, [...listed, ...newer]);
        },
        error: failure => {
          context.patchState({ isInProgress: false });
          this.pollAfterFailure(context, failure);
        },
      }),
    );
  }

  @Action(OperationsActions.DeleteOperations)
  collect(context: Context, { payload: ids }: OperationsActions.DeleteOperations) {
    return this.api.deleteOperations(ids).pipe(
      tap({
        next: deleted => {
          context.patchState({ operations: context.getState().operations.filter(({ id }) => !ids.includes(id)) });
          context.dispatch((deleted ?? []).map(operation => this.outcomeOf(operation)));
        },
        error: failure => this.pollAfterFailure(context, failure),
      }),
    );
  }

  @Action(OperationsActions.DownloadZipResult)
  downloadArchive(_: Context, { guid, name }: OperationsActions.DownloadZipResult) {
    this.api.downloadZip(guid, name);
  }

  @Action(OperationsActions.ClearOperations)
  clear({ patchState }: Context) {
    patchState({ operations: [] });
  }

  private follow(context: Context, operations: FileOperation[]) {
    const finished = operations.filter(({ operationStatus }) => operationStatus !== UploadOperationStatus.Started);
    const isInProgress = finished.length < operations.length;
    context.patchState({ operations, isInProgress });
    if (finished.length) context.dispatch(new OperationsActions.DeleteOperations(finished.map(({ id }) => id)));
    if (isInProgress) this.schedulePoll(context, pollDelay);
  }

  private pollAfterFailure(context: Context, { status }: HttpErrorResponse) {
    const { isInProgress, operations } = context.getState();
    if (status !== 401 && operations.length && !isInProgress) this.schedulePoll(context, pollDelay);
  }

  private schedulePoll({ dispatch, patchState }: Context, delay: number) {
    patchState({ isInProgress: true });
    timer(delay)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => dispatch(new OperationsActions.GetOperations()));
  }

  private outcomeOf({ operationStatus, guid, result, error }: FileOperation) {
    return operationStatus === UploadOperationStatus.Completed
      ? new OperationsActions.DownloadZipResult(guid, result!)
      : new FileManagerSetError(this.translate.instant('FM.MESSAGE.DOWNLOAD_FAILED', { error: error ?? '' }));
  }
}

function without(operations: FileOperation[], others: FileOperation[]) {
  return operations.filter(({ id }) => !others.some(other => other.id === id));
}
