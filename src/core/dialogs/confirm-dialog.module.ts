import { NgModule } from '@angular/core';
import { ConfirmDialogComponent } from './confirm-dialog.component';
import { UnsavedChangesDialogService } from './unsaved-changes-dialog.service';

@NgModule({
  imports: [ConfirmDialogComponent],
  exports: [ConfirmDialogComponent],
  providers: [UnsavedChangesDialogService],
})
export class ConfirmDialogModule {}
