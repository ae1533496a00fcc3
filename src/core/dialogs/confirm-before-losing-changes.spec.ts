import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MatDialog, MatDialogState } from '@angular/material/dialog';
import { of } from 'rxjs';
import { confirmBeforeLosingChanges } from './confirm-before-losing-changes';
import { closeTopOverlay } from './close-top-overlay';
import { UnsavedChangesDialogService } from './unsaved-changes-dialog.service';
import { HaveChangesState } from '~/core/layout/have-changes.state';
import { setUpSignedInUser } from '~/testing/signed-in-user';

const hasUnsavedChanges = signal(false);
const isSaveRunning = signal(false);

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class FormDialogComponent {
  constructor() {
    confirmBeforeLosingChanges(hasUnsavedChanges, isSaveRunning);
  }
}

const pressEscape = () => closeTopOverlay();
const clickBackdrop = () => document.querySelector<HTMLElement>('.cdk-overlay-backdrop')!.click();

const [keepChanges, discardChanges] = [0, 1];

it.each([
  { when: 'nothing was changed', hasChanges: false, isSaving: false, confirmations: 0, staysOpen: false },
  { when: 'the user discards the changes', answer: discardChanges, confirmations: 1, staysOpen: false },
  { when: 'the user keeps the changes', answer: keepChanges, confirmations: 1, staysOpen: true },
  { when: 'the changes are being saved', isSaving: true, confirmations: 0, staysOpen: true },
])('Escape and a click beside a dialog ask the user before they discard changes in the dialog ($when)', async row => {
  const { hasChanges = true, isSaving = false, answer = keepChanges, confirmations, staysOpen } = row;
  setUpSignedInUser([HaveChangesState], [{ provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } }]);
  const showConfirmation = vi.spyOn(TestBed.inject(UnsavedChangesDialogService), 'showUnsavedChangesDialog');
  showConfirmation.mockReturnValue(of(answer));
  hasUnsavedChanges.set(hasChanges);
  isSaveRunning.set(isSaving);
  for (const tryToClose of [pressEscape, clickBackdrop]) {
    showConfirmation.mockClear();
    const dialog = TestBed.inject(MatDialog).open(FormDialogComponent);
    tryToClose();
    expect(showConfirmation).toHaveBeenCalledTimes(confirmations);
    expect(dialog.getState() === MatDialogState.OPEN).toBe(staysOpen);
    dialog.close();
    pressEscape(); // during the closing animation
    expect(showConfirmation).toHaveBeenCalledTimes(confirmations);
    await new Promise(resolve => dialog.afterClosed().subscribe(resolve));
  }
});
