import type { ComponentType } from '@angular/cdk/overlay';
import type { MatDialog, MatDialogConfig, MatDialogRef } from '@angular/material/dialog';

/** A function that opens a dialog, usually at another position than the centre of the window. */
export type DialogOpener = <Dialog, Data, Result>(
  dialog: MatDialog,
  component: ComponentType<Dialog>,
  config?: MatDialogConfig<Data>,
) => MatDialogRef<Dialog, Result>;
