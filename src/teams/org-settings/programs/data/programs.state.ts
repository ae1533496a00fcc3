import type { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { type Observable, Subject, catchError, of, switchMap, takeUntil, tap, throwError } from 'rxjs';
import { AdminProgramApiService } from './admin-program-api.service';
import type { ProgramListItem } from './program-list-item';
import { type ProgramsSearchModel, firstSearch, mergeSearch, searchKey } from './programs-search-model';
import * as ProgramsActions from './programs.actions';
import { Failures } from '~/core/api/failures';
import { IdsRequest } from '~/core/models/ids-request';
import { injectSuccessToast } from '~/core/toasts/success-toast';
import { injectPrintPdf } from '~/shared/people/print-pdf';

export interface ProgramsStateModel {
  /** A list request or a deletion is running. */
  isLoading: boolean;
  /** The rows of the held search have not come. */
  hasFailed: boolean;
  programs: ProgramListItem[];
  search: ProgramsSearchModel;
  selectedIds: number[];
  systemProgramId: number | null;
}

type Context = StateContext<ProgramsStateModel>;

/** Every program of the organisation, as far as the list has been read. */
@State<ProgramsStateModel>({
  name: 'programsState',
  defaults: {
    isLoading: false,
    hasFailed: false,
    programs: [],
    search: firstSearch,
    selectedIds: [],
    systemProgramId: null,
  },
})
@Injectable()
export class ProgramsState {
  private readonly api = inject(AdminProgramApiService);
  private readonly failures = inject(Failures);
  private readonly printPdf = injectPrintPdf();
  private readonly successToast = injectSuccessToast();
  /** A list that was asked for before a deletion may still name what has gone. */
  private readonly deleted = new Subject<void>();

  @Selector()
  static isLoading({ isLoading }: ProgramsStateModel) {
    return isLoading;
  }

  @Selector()
  static hasFailed({ hasFailed }: ProgramsStateModel) {
    return hasFailed;
  }

  @Selector()
  static programs({ programs }: ProgramsStateModel) {
    return programs;
  }

  @Selector()
  static search({ search }: ProgramsStateModel) {
    return search;
  }

  @Selector()
  static selectedIds({ selectedIds }: ProgramsStateModel) {
    return selectedIds;
  }

  @Selector()
  static systemProgramId({ systemProgramId }: ProgramsStateModel) {
    return systemProgramId;
  }

  @Action(ProgramsActions.GetProgramList)
  getList(context: Context) {
    if (context.getState().isLoading) return;
    context.patchState({ isLoading: true, hasFailed: false });
    return this.readUntilCurrent(context).pipe(
      tap({
        next: () => context.patchState({ isLoading: false }),
        error: () => context.patchState({ isLoading: false, hasFailed: true }),
      }),
      takeUntil(this.deleted),
    );
  }

  /** The held rows count only when they are those of the held search. */
  @Action(ProgramsActions.LazyLoadPrograms)
  lazyLoad({ getState, dispatch }: Context) {
    const { isLoading, hasFailed, programs } = getState();
    if (isLoading || hasFailed) return;
    return dispatch(new ProgramsActions.SetSearchPrograms({ skip: programs.length }));
  }

  @Action(ProgramsActions.SetSearchPrograms)
  setSearch({ getState, patchState, dispatch }: Context, { model }: ProgramsActions.SetSearchPrograms) {
    patchState({ search: mergeSearch(getState().search, model) });
    return dispatch(new ProgramsActions.GetProgramList());
  }

  @Action(ProgramsActions.SetSelectedProgramsIds)
  select({ patchState }: Context, { ids }: ProgramsActions.SetSelectedProgramsIds) {
    patchState({ selectedIds: [...new Set(ids)] });
  }

  @Action(ProgramsActions.ResetSelectedProgramIds)
  resetSelection({ patchState }: Context) {
    patchState({ selectedIds: [] });
  }

  @Action(ProgramsActions.DeletePrograms)
  delete(context: Context, { ids }: ProgramsActions.DeletePrograms) {
    const { systemProgramId, search } = context.getState();
    if (!ids.length || ids.some(id => id === systemProgramId)) return;
    context.patchState({ isLoading: true });
    return this.api
      .deleteList(new IdsRequest({ ids }))
      .pipe(
        this.failures.say('PROGRAMS.DELETE_FAILED'),
        tap({ next: () => this.forget(context, ids), error: failure => this.catchUp(context, search, failure) }),
      );
  }

  @Action(ProgramsActions.PrintPrograms)
  print({ getState }: Context) {
    return getState().programs.length ? this.printPdf(this.api.printList(), 'programs') : undefined;
  }

  @Action(ProgramsActions.GetSystemProgramId)
  getSystemProgramId({ patchState }: Context) {
    return this.api.getSystemProgramId().pipe(tap(systemProgramId => patchState({ systemProgramId })));
  }

  @Action(ProgramsActions.ResetProgramsSearch)
  resetSearch({ patchState }: Context) {
    patchState({ search: firstSearch });
  }

  /** One request at a time: when the search has changed meanwhile, the next one follows. */
  private readUntilCurrent(context: Context): Observable<unknown> {
    const { search } = context.getState();
    const isCurrent = () => searchKey(search) === searchKey(context.getState().search);
    return this.api.getList(search).pipe(
      tap(rows => keep(context, search, rows ?? [])),
      catchError(failure => (isCurrent() ? throwError(() => failure) : of(null))),
      switchMap(() => (isCurrent() ? of(null) : this.readUntilCurrent(context))),
    );
  }

  private forget({ getState, patchState, dispatch }: Context, ids: number[]) {
    this.deleted.next();
    const programs = getState().programs.filter(({ id }) => !ids.includes(id));
    patchState({ programs, selectedIds: [], isLoading: false });
    const key =
      ids.length > 1 ? 'TOASTR_NOTIFICATION.SELECTED_PROGRAMS_DELETE' : 'TOASTR_NOTIFICATION.SELECTED_PROGRAM_DELETE';
    dispatch([this.successToast(key), new ProgramsActions.SetSearchPrograms()]);
  }

  /** Searches were dropped while the deletion ran. A program that is gone would have each further deletion refused. */
  private catchUp(
    { getState, patchState, dispatch }: Context,
    before: ProgramsSearchModel,
    { status }: HttpErrorResponse,
  ) {
    patchState({ isLoading: false });
    if (status === 404) dispatch(new ProgramsActions.SetSearchPrograms());
    else if (searchKey(before) !== searchKey(getState().search)) dispatch(new ProgramsActions.GetProgramList());
  }
}

function keep({ getState, patchState }: Context, { skip }: ProgramsSearchModel, rows: ProgramListItem[]) {
  if (!skip) return patchState({ programs: rows, selectedIds: [] });
  // A program that somebody has added meanwhile pushes a held row into the next portion.
  const { programs } = getState();
  const held = new Set(programs.map(({ id }) => id));
  return patchState({ programs: [...programs, ...rows.filter(({ id }) => !held.has(id))] });
}
