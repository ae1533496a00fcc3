import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { forkJoin, switchMap, tap } from 'rxjs';
import { AdminProgramApiService } from './admin-program-api.service';
import type { ProgramListItem } from './program-list-item';
import * as ProgramActions from './program.actions';
import { firstSearch } from './programs-search-model';
import { SetSearchPrograms } from './programs.actions';
import { Failures } from '~/core/api/failures';
import { hasNameOf, lookInList } from '~/core/api/look-in-list';
import { PendingSaves } from '~/core/api/pending-saves';
import { SingleCreation } from '~/core/api/single-creation';
import { whileSame } from '~/core/api/while-same';
import { VenueKind } from '~/core/enums/venue-kind';
import { DownloadHelper } from '~/core/helpers/download.helper';
import type { ProgramLocation } from '~/core/models/program-location';
import { whilePageComes } from '~/core/navigation/while-page-comes';
import { changedFields } from '~/core/store/changed-fields';
import { type FormRecord, emptyFormRecord } from '~/core/store/form-record';
import { whenEnded } from '~/core/store/when-ended';
import { injectPrintPdf } from '~/shared/people/print-pdf';
import { ProgramSettings } from '~/teams/data/program-settings';

export interface ProgramStateModel {
  /** Stays set after a successful save, until a program is opened again. */
  isSaving: boolean;
  program: ProgramSettings | null;
  programForm: FormRecord<{ program: Partial<ProgramSettings>; programLocation: Partial<ProgramLocation> }>;
  programLocation: ProgramLocation | null;
}

type Context = StateContext<ProgramStateModel>;
type StoredProgram = Pick<ProgramStateModel, 'program' | 'programLocation'>;

const draft = 'new';

/** The program that an administrator is editing or creating. */
@State<ProgramStateModel>({
  name: 'programState',
  defaults: { isSaving: false, program: null, programForm: emptyFormRecord, programLocation: null },
})
@Injectable()
export class ProgramState {
  static readonly formPath = 'programState.programForm';

  private readonly api = inject(AdminProgramApiService);
  private readonly creation = new SingleCreation<ProgramSettings, ProgramListItem>();
  private readonly failures = inject(Failures);
  private readonly printPdf = injectPrintPdf();
  private readonly router = inject(Router);
  private readonly saves = inject(PendingSaves);

  @Selector()
  static isSaving({ isSaving }: ProgramStateModel) {
    return isSaving;
  }

  @Selector()
  static program({ program }: ProgramStateModel) {
    return program;
  }

  @Selector()
  static programForm({ programForm }: ProgramStateModel) {
    return programForm;
  }

  @Selector()
  static programLocation({ programLocation }: ProgramStateModel) {
    return programLocation;
  }

  @Action(ProgramActions.GetProgram, { cancelUncompleted: true })
  get({ patchState }: Context, { id }: ProgramActions.GetProgram) {
    this.creation.forget(draft);
    patchState({ isSaving: false });
    return this.api.get(id).pipe(
      whilePageComes(this.router),
      tap(program => patchState({ program, programForm: emptyFormRecord })),
    );
  }

  @Action(ProgramActions.GetProgramLocation, { cancelUncompleted: true })
  getLocation({ patchState }: Context, { id }: ProgramActions.GetProgramLocation) {
    return this.api.getLocationByProgramId(id).pipe(
      whilePageComes(this.router),
      tap(programLocation => patchState({ programLocation })),
    );
  }

  @Action(ProgramActions.SaveProgram)
  save({ getState, patchState, dispatch }: Context) {
    const { programForm, isSaving } = getState();
    if (!programForm.model || programForm.status === 'INVALID' || isSaving) return;
    patchState({ isSaving: true });
    const edited = getState();
    const id = edited.program?.id;
    return (id ? this.update(edited, id) : this.create(edited)).pipe(
      this.failures.say('PROGRAMS.SAVE_FAILED'),
      tap({ error: () => patchState({ isSaving: false }) }),
      whenEnded(() => dispatch(new SetSearchPrograms())),
    );
  }

  @Action(ProgramActions.DeleteProgram)
  delete({ getState, patchState, dispatch }: Context) {
    const id = getState().program?.id;
    if (!id) return;
    return this.api.delete(id).pipe(
      this.failures.say('PROGRAMS.DELETE_FAILED'),
      whileSame(() => getState().program?.id),
      tap(() => patchState({ program: null, programLocation: null })),
      whenEnded(() => dispatch(new SetSearchPrograms())),
    );
  }

  @Action(ProgramActions.DownloadProgram)
  download({ getState }: Context) {
    const { program } = getState();
    if (!program) return;
    return this.api.download(program.id).pipe(
      this.failures.say('PAGE_TOOLBAR.DOWNLOAD_FAILED'),
      tap(file => file?.size && DownloadHelper.downloadFile(new Blob([file], { type: 'application/pdf' }), 'program')),
    );
  }

  @Action(ProgramActions.PrintProgram)
  print({ getState }: Context) {
    const { program } = getState();
    return program ? this.printPdf(this.api.download(program.id), 'program') : undefined;
  }

  private create(edited: ProgramStateModel) {
    const program = programToSave(edited, edited);
    const search = ({ name }: ProgramSettings) => this.api.getList({ ...firstSearch, query: name.trim() });
    return this.creation.store(draft, program, {
      ...lookInList(program, search, hasNameOf),
      create: () => this.api.create(program),
      update: (_, { id }) => this.update(edited, id),
    });
  }

  private update(edited: ProgramStateModel, id: number) {
    const reading = forkJoin({ program: this.api.get(id), programLocation: this.api.getLocationByProgramId(id) });
    return this.saves.count(reading.pipe(switchMap(latest => this.api.update(programToSave(edited, latest)))));
  }
}

/** The changed fields over what the server holds by now. */
function programToSave({ program, programLocation, programForm: { model } }: ProgramStateModel, latest: StoredProgram) {
  const address = changedFields(model?.programLocation, programLocation);
  const location = { ...latest.programLocation, ...address } as ProgramLocation;
  const homeVenue = location.id > 0 ? {} : { locationType: VenueKind.HomeVenue, name: 'Home Venue' };
  return new ProgramSettings({
    ...latest.program,
    ...changedFields(model?.program, program),
    programLocation: { ...location, ...homeVenue },
  });
}
