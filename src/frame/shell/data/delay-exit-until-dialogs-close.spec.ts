import { inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { delayExitUntilDialogsClose } from './delay-exit-until-dialogs-close';
import { UnsavedChangesDialogService } from '~/core/dialogs/unsaved-changes-dialog.service';
import { HaveChangesState } from '~/core/layout/have-changes.state';
import { PageExitService } from '~/core/navigation/page-exit.service';
import { setUpSignedInUser } from '~/testing/signed-in-user';

it('after the user has confirmed to leave a page, no second confirmation dialog appears', async () => {
  setUpSignedInUser([HaveChangesState]);
  const confirmLoss = vi.spyOn(TestBed.inject(UnsavedChangesDialogService), 'confirmLoss');
  TestBed.runInInjectionContext(() => {
    delayExitUntilDialogsClose();
    inject(PageExitService).requireConfirmation('edits', () => true);
  });
  const pageExit = firstValueFrom(TestBed.inject(PageExitService).confirmPageExit());
  const findConfirmButton = () => document.querySelector<HTMLElement>('#confirm-dialog-confirm-btn');
  (await vi.waitUntil(findConfirmButton))!.click();
  await pageExit;
  expect(confirmLoss.mock.calls.map(([loss]) => loss)).toEqual(['edits']);
});
