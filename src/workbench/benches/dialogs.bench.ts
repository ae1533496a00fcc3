import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialog } from '@angular/material/dialog';
import { BenchCaseComponent } from '../bench-case.component';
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
      <button matButton="outlined" (click)="confirm(false)">Ask</button>
      <button matButton="outlined" (click)="confirm(true)">Ask, with a way out</button>
    </bench-case>
    <bench-case name="information">
      <button matButton="outlined" (click)="inform()">Inform</button>
    </bench-case>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DialogsBench {
  private readonly dialog = inject(MatDialog);

  protected readonly answer = signal<unknown>('');

  protected confirm(isShowConfirmCheckbox: boolean) {
    OptOutConfirmDialogComponent.open(this.dialog, { ...question, isShowConfirmCheckbox }).subscribe(answer =>
      this.answer.set(String(answer)),
    );
  }

  protected inform() {
    const message = 'A team needs an owner. <b>Choose another one</b> first.';
    InformationDialogComponent.open(this.dialog, { title: 'The owner can’t be removed', message }).subscribe(() =>
      this.answer.set('closed'),
    );
  }
}
