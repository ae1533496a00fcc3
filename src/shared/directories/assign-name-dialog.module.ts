import { type ModuleWithProviders, NgModule, type Provider } from '@angular/core';
import { MatDialogModule } from '@angular/material/dialog';
import { AssignNameDialogComponent } from './assign-name-dialog.component';

interface Options {
  /** Provider of a `BaseConfirmService`. Without it, the dialog closes without asking about unsaved text. */
  confirmService?: Provider;
}

@NgModule({ imports: [AssignNameDialogComponent, MatDialogModule], exports: [AssignNameDialogComponent] })
export class AssignNameDialogModule {
  static forRoot({ confirmService }: Options = {}): ModuleWithProviders<AssignNameDialogModule> {
    return { ngModule: AssignNameDialogModule, providers: confirmService ? [confirmService] : [] };
  }
}
