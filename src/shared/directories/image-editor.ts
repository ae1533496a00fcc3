import type { Observable } from 'rxjs';
import type { DialogOpener } from '~/core/dialogs/dialog-opener';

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

/** Lets people cut a picture to size. Areas that offer it provide one. */
export abstract class ImageEditor {
  /** Answers with the path of the stored picture, or with nothing when the person changed their mind. */
  abstract edit(data: EditImageDialogData, open?: DialogOpener): Observable<string | undefined>;
}
