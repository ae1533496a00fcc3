import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialog } from '@angular/material/dialog';
import { BenchCaseComponent } from '../bench-case.component';
import type { ConfirmDialogData } from '~/core/dialogs/confirm-dialog.component';
import { InformationDialogComponent } from '~/shared/dialogs/information-dialog.component';
import { OptOutConfirmDialogComponent } from '~/shared/dialogs/opt-out-confirm-dialog.component';

const question = {
  title: 'Leave this team?',
  message: 'Your messages stay.\nYou can join again.',
  confirmLabel: 'Leave',
};

@Component({
  imports: [BenchCaseComponent, MatButton],
  template: `
    <output>{{ answer() }}</output>
    <bench-case name="confirm">
      <button matButton="outlined" (click)="openConfirmDialog(question)">Ask</button>
    </bench-case>
    <bench-case name="with a way out">
      <button matButton="outlined" (click)="openConfirmDialog({ ...question, isShowConfirmCheckbox: true })">
        Ask for good
      </button>
    </bench-case>
    <bench-case name="long texts">
      <button matButton="outlined" (click)="openConfirmDialog(longQuestion)">Ask at length</button>
    </bench-case>
    <bench-case name="information">
      <button matButton="outlined" (click)="openInformationDialog()">Inform</button>
    </bench-case>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DialogsBench {
  private readonly dialog = inject(MatDialog);

  protected readonly question = question;
  protected readonly longQuestion = {
    title: 'Leave “North Harbour Association Football Club, Under 17, Second Team”?',
    message: 'Your messages stay, and everything that you have shared. '.repeat(12),
    confirmLabel: 'Leave this team for good',
    cancelLabel: 'Stay for now',
    isShowConfirmCheckbox: true,
  };
  protected readonly answer = signal<unknown>('');

  protected openConfirmDialog(question: ConfirmDialogData) {
    OptOutConfirmDialogComponent.open(this.dialog, question).subscribe(answer => this.answer.set(String(answer)));
  }

  protected openInformationDialog() {
    const message = 'A team needs an owner. <b>Choose another one</b> first.';
    InformationDialogComponent.open(this.dialog, { title: 'The owner can’t be removed', message }).subscribe(() =>
      this.answer.set('closed'),
    );
  }
}
