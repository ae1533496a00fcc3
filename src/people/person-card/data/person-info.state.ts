import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { SetFormDirty, SetFormPristine, UpdateFormValue } from '@ngxs/form-plugin';
import { Action, Selector, State, type StateContext, Store } from '@ngxs/store';
import { filter, tap } from 'rxjs';
import { PersonEditApiService } from './person-edit-api.service';
import { PersonNotesModel } from './person-edit-model';
import { LeaveEditMode } from './person-info-layout.actions';
import * as PersonInfoActions from './person-info.actions';
import { type PersonValues, editOf, valuesOf, withInitials } from './person-values';
import { Failures } from '~/core/api/failures';
import { whileSame } from '~/core/api/while-same';
import { AppConstants } from '~/core/build/app-constants';
import type { PersonDetails } from '~/core/models/person-details';
import { NavigateTo } from '~/core/navigation/navigation.actions';
import { CurrentUserState } from '~/core/session/current-user.state';
import { type FormRecord, emptyFormRecord } from '~/core/store/form-record';
import { whenEnded } from '~/core/store/when-ended';
import { ShowSuccessToastr } from '~/core/toasts/toast-notification.actions';

export interface PersonInfoStateModel {
  /** Who was asked for last. `person` is that one, or nobody. */
  personId: number | null;
  person: PersonDetails | null;
  isLoading: boolean;
  personForm: FormRecord<PersonValues>;
}

type Context = StateContext<PersonInfoStateModel>;

const path = 'personInfoState.personForm';
const defaults: PersonInfoStateModel = {
  personId: null,
  person: null,
  isLoading: false,
  personForm: { ...emptyFormRecord, model: {} },
};

@State<PersonInfoStateModel>({ name: 'personInfoState', defaults })
@Injectable()
export class PersonInfoState {
  static readonly formPath = path;

  private readonly api = inject(PersonEditApiService);
  private readonly store = inject(Store);
  private readonly failures = inject(Failures);
  private readonly translate = inject(TranslateService);

  @Selector()
  static personId({ personId }: PersonInfoStateModel) {
    return personId;
  }

  @Selector()
  static person({ person }: PersonInfoStateModel) {
    return person;
  }

  @Selector()
  static isLoading({ isLoading }: PersonInfoStateModel) {
    return isLoading;
  }

  @Selector()
  static personForm({ personForm }: PersonInfoStateModel) {
    return personForm;
  }

  @Action(PersonInfoActions.LoadPerson, { cancelUncompleted: true })
  load({ getState, setState, patchState, dispatch }: Context, { personId }: PersonInfoActions.LoadPerson) {
    if (!getState().person || getState().personId !== personId) setState({ ...defaults, personId, isLoading: true });
    return this.api.getPerson(personId).pipe(
      whileSame(() => getState().personId),
      filter(Boolean),
      tap(person => {
        patchState({ person: withInitials(person) });
        dispatch([new PersonInfoActions.UpdatePersonForm(), new LeaveEditMode()]);
      }),
      this.failures.say('USER_ADVANCED.LOAD_FAILED'),
      whenEnded(() => getState().personId === personId && patchState({ isLoading: false })),
    );
  }

  @Action(PersonInfoActions.UpdatePersonForm)
  fillForm({ getState, dispatch }: Context) {
    const { person } = getState();
    if (person) dispatch([new UpdateFormValue({ path, value: valuesOf(person) }), new SetFormPristine(path)]);
  }

  @Action(PersonInfoActions.UpdatePersonFormPhoto)
  changePhoto({ getState, dispatch }: Context, { path: photo }: PersonInfoActions.UpdatePersonFormPhoto) {
    const value = { ...getState().personForm.model, photo };
    return dispatch([new UpdateFormValue({ path, value }), new SetFormDirty(path)]);
  }

  @Action(PersonInfoActions.SaveAndUpdatePerson)
  saveForm({ getState, dispatch }: Context) {
    const { person, personForm } = getState();
    if (!person) return;
    return dispatch(new PersonInfoActions.UpdatePerson(editOf(person, personForm.model)));
  }

  @Action(PersonInfoActions.UpdatePerson)
  update({ getState, patchState, dispatch }: Context, { person: edit }: PersonInfoActions.UpdatePerson) {
    return this.api.updatePerson(edit).pipe(
      filter(Boolean),
      tap(saved => {
        const { person } = getState();
        if (person?.id === edit.id) {
          // The reply has only what the card may change.
          patchState({ person: withInitials({ ...person, ...saved }) });
          dispatch([new PersonInfoActions.UpdatePersonForm(), new LeaveEditMode()]);
        }
        dispatch([
          new PersonInfoActions.RefreshUpdatedPerson(saved),
          this.toast('TOASTR_NOTIFICATION.PERSON_INFO_SAVE'),
        ]);
      }),
      this.failures.say('USER_ADVANCED.SAVE_FAILED'),
    );
  }

  @Action(PersonInfoActions.UpdatePersonNotes)
  updateNotes({ getState, patchState, dispatch }: Context) {
    const id = getState().person?.id;
    const notes = getState().personForm.model?.notes;
    if (!id || !notes) return;
    return this.api.updatePersonNotes(new PersonNotesModel({ id, notes })).pipe(
      tap(() => {
        const { person, personForm } = getState();
        if (person?.id === id) {
          patchState({ person: withInitials({ ...person, notes }) });
          if (personForm.model?.notes === notes) dispatch(new SetFormPristine(path));
        }
        dispatch(this.toast('TOASTR_NOTIFICATION.PERSON_INFO_SAVE'));
      }),
      this.failures.say('USER_ADVANCED.NOTES_FAILED'),
    );
  }

  @Action(PersonInfoActions.DeletePerson)
  delete({ getState, dispatch }: Context) {
    const id = getState().person?.id;
    if (!id) return;
    return this.api.deletePerson(id).pipe(
      tap(() => {
        const isSelf = id === this.store.selectSnapshot(CurrentUserState.userId);
        dispatch([
          ...(getState().personId === id ? [new PersonInfoActions.ResetPersonInfo(), new LeaveEditMode()] : []),
          new PersonInfoActions.RemoveDeletedPerson(id),
          this.toast('TOASTR_NOTIFICATION.PERSON_INFO_REMOVE'),
          ...(isSelf ? [new NavigateTo(AppConstants.manageTeamsPath)] : []),
        ]);
      }),
      this.failures.say('USER_ADVANCED.DELETE_FAILED'),
    );
  }

  @Action(PersonInfoActions.ResetPersonInfo)
  reset({ setState }: Context) {
    setState(defaults);
  }

  private toast(key: string) {
    return new ShowSuccessToastr(this.translate.instant(key));
  }
}
