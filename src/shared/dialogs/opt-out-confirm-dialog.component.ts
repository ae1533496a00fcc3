import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ConfirmDialogComponent, confirmDialogParts } from '~/core/dialogs/confirm-dialog.component';

/** Confirmation dialog for actions that delete nothing. Its button therefore has no warning colour. */
@Component({
  selector: 'zel-confirm-dialog',
  imports: confirmDialogParts,
  templateUrl: '../../core/dialogs/confirm-dialog.component.html',
  styleUrl: '../../core/dialogs/confirm-dialog.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OptOutConfirmDialogComponent extends ConfirmDialogComponent {
  protected static override readonly panelClass = '';

  protected override readonly optOutLabel = 'DIALOGS.DONT_SHOW';
}
