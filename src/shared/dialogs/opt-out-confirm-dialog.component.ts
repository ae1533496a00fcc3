import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ConfirmDialogComponent, confirmDialogParts } from '~/core/dialogs/confirm-dialog.component';

/** The confirm dialog for what deletes nothing: its buttons stand apart, and none of them warns. */
@Component({
  selector: 'zel-confirm-dialog',
  imports: confirmDialogParts,
  templateUrl: '../../core/dialogs/confirm-dialog.component.html',
  styleUrl: '../../core/dialogs/confirm-dialog.component.scss',
  styles: `
    mat-dialog-actions[align='end'] {
      justify-content: space-between;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OptOutConfirmDialogComponent extends ConfirmDialogComponent {
  protected static override readonly panelClass = '';

  protected override readonly optOutLabel = 'DIALOGS.DONT_SHOW';
}
