import { inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { countAnswers } from './count-answers';
import { UnsavedChangesDialogService } from '~/core/dialogs/unsaved-changes-dialog.service';
import { HaveChangesState } from '~/core/layout/have-changes.state';
import { PageExitService } from '~/core/navigation/page-exit.service';
import { setUpSignedIn } from '~/testing/signed-in';

it('does not take the answer to a question about leaving for a save that is on its way', async () => {
  setUpSignedIn([HaveChangesState]);
  const ask = vi.spyOn(TestBed.inject(UnsavedChangesDialogService), 'ask');
  TestBed.runInInjectionContext(() => {
    countAnswers();
    inject(PageExitService).askFirst('edits', () => true);
  });
  const left = firstValueFrom(TestBed.inject(PageExitService).whenFree());
  const confirm = () => document.querySelector<HTMLElement>('#confirm-dialog-confirm-btn');
  (await vi.waitUntil(confirm))!.click();
  await left;
  expect(ask.mock.calls.map(([loss]) => loss)).toEqual(['edits']);
});
