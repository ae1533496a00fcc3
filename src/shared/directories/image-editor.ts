import type { ComponentType } from '@angular/cdk/overlay';
import type { MatDialog, MatDialogConfig, MatDialogRef } from '@angular/material/dialog';
import type { Observable } from 'rxjs';

export interface EditImageDialogData {
  file?: File;
  /** Translated already. */
  title?: string;
  /** Stands in for a picture that can't be shown. */
  icon?: string;
  /** The frame around what is kept: a circle, unless it is asked to be square. */
  showBorder?: boolean;
  showSquareBorder?: boolean;
  width?: number;
  height?: number;
}

/** Opens the dialog elsewhere than in the middle of the window, as `openProfileDialog` does. */
export type DialogOpener = <Dialog, Data, Result>(
  dialog: MatDialog,
  component: ComponentType<Dialog>,
  config?: MatDialogConfig<Data>,
) => MatDialogRef<Dialog, Result>;

/** Lets people cut a picture to size. Areas that offer it provide one. */
export abstract class ImageEditor {
  /** Answers with the path of the stored picture, or with nothing when the person changed their mind. */
  abstract edit(data: EditImageDialogData, open?: DialogOpener): Observable<string | undefined>;
}
