import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, type FormGroup } from '@angular/forms';
import { UpdateFormStatus } from '@ngxs/form-plugin';
import { Actions, Store, ofActionSuccessful } from '@ngxs/store';
import { type Observable, catchError, of, switchMap } from 'rxjs';
import * as PersonInfoActions from './data/person-info.actions';
import { PersonInfoState } from './data/person-info.state';
import { areSameNotes, editableFields } from './data/person-values';
import { controlsOf } from '~/shared/fields/controls-of';
import { FormValidators } from '~/shared/validators/form-validators';

/** The card's controls, in a group that its host lends it to learn of unsaved changes. */
@Injectable()
export class PersonForm {
  private readonly store = inject(Store);
  private readonly actions$ = inject(Actions);
  private readonly destroyRef = inject(DestroyRef);
  private readonly person = this.store.selectSignal(PersonInfoState.person);

  private readonly path = PersonInfoState.formPath;
  private group!: FormGroup;

  get notes() {
    return this.group.controls['notes'];
  }

  /** A group that has served an earlier card keeps its controls, with what was typed into them. */
  attachTo(group: FormGroup) {
    this.group = group;
    for (const [name, control] of Object.entries(this.createControls())) group.addControl(name, control);
    group.markAllAsTouched();

    this.notes.valueChanges.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => this.markNotes());
    // The store forgets the status with each person, and the form plug-in tells it only of a different one.
    this.actions$
      .pipe(ofActionSuccessful(PersonInfoActions.UpdatePersonForm), takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.store.dispatch(new UpdateFormStatus({ path: this.path, status: group.status })));
  }

  changePhoto(path: string | null) {
    // The group alone would lose its mark as soon as the notes lose theirs.
    this.group.controls['photo'].markAsDirty();
    this.store.dispatch(new PersonInfoActions.UpdatePersonFormPhoto(path));
  }

  /** Answers whether the notes are safe, those typed in the meantime too. Refused ones still count as changed. */
  saveNotes(): Observable<boolean> {
    if (!this.notes.dirty) return of(true);
    const sent = this.notes.value;
    const id = this.person()?.id;
    return this.store.dispatch(new PersonInfoActions.UpdatePersonNotes()).pipe(
      switchMap(() => {
        if (this.person()?.id !== id) return of(true);
        if (this.notes.value !== sent) this.markNotes();
        else if (this.notes.dirty) this.notes.markAsPristine();
        return this.saveNotes();
      }),
      catchError(() => of(false)),
    );
  }

  private createControls() {
    const email = new FormControl({ value: null, disabled: true });
    const controls = { userId: new FormControl(null), email, ...controlsOf(editableFields) };
    controls.mobile.setValidators(FormValidators.unlessStored(() => this.person()?.mobile, editableFields.mobile));
    return controls;
  }

  /** They count as changed exactly when they differ from the stored ones. */
  private markNotes() {
    const person = this.person();
    if (person && !areSameNotes(this.notes.value, person.notes)) this.notes.markAsDirty();
    else if (this.notes.dirty) this.notes.markAsPristine();
  }
}
