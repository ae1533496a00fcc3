import type { Observable } from 'rxjs';

export interface ImageEditRequest {
  file: File;
  title: string;
  /** Stands in for a picture that can't be shown. */
  icon: string;
  showBorder: boolean;
  width: number;
  height: number;
}

/** Lets people cut a picture to size. Areas that offer it provide one. */
export abstract class ImageEditor {
  /** Answers with the path of the stored picture, or with nothing when the person changed their mind. */
  abstract edit(request: ImageEditRequest): Observable<string | undefined>;
}
