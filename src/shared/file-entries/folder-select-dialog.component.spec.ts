import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MatDialog } from '@angular/material/dialog';
import { firstValueFrom } from 'rxjs';
import { FolderSelectDialogComponent } from './folder-select-dialog.component';
import { setUpSignedInUser } from '~/testing/signed-in-user';

it('the folder dialog returns the folder that was clicked last, even if its selection isn’t rendered yet', async () => {
  setUpSignedInUser([], [{ provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } }]);
  const allItems = ['Matches', 'Training'].map((name, index) => ({ id: index + 1, name, directoryId: null }));
  const data = { allItems, featureName: 'Library', title: 'Copy' };
  const answer = firstValueFrom(FolderSelectDialogComponent.open(TestBed.inject(MatDialog), data));
  TestBed.tick();
  document.querySelectorAll<HTMLElement>('.folder')[1].click();
  document.getElementById('folder-select-dialog-confirm-btn')!.click();
  expect(await answer).toEqual({ itemId: 2 });
});
