import { Injectable, inject } from '@angular/core';
import { from, switchMap } from 'rxjs';
import { PictureUploadService } from '../picture-upload.service';
import { calculateImageSizeData } from './drawing-surface';
import { type DrawnLine, paintLines } from './drawn-lines';
import { Failures } from '~/core/api/failures';
import { FileService } from '~/core/images/file.service';
import { pictureSize } from '~/core/images/picture-size';
import { pngOf } from '~/core/images/png-of';

/** Stores pictures with the lines that people have drawn on them. */
@Injectable({ providedIn: 'root' })
export class DrawnPictures {
  private readonly files = inject(FileService);
  private readonly pictures = inject(PictureUploadService);
  private readonly failures = inject(Failures);

  /** Answers with the new picture's path, or says that it couldn't be stored. */
  store(picture: string | HTMLImageElement, lines: readonly DrawnLine[]) {
    return from(this.draw(picture, lines)).pipe(
      switchMap(drawn => this.pictures.upload(drawn)),
      this.failures.say('QUIZ.DRAW_ANSWER.NOT_SAVED'),
    );
  }

  private async draw(picture: string | HTMLImageElement, lines: readonly DrawnLine[]) {
    const image = typeof picture === 'string' ? await this.files.loadForCanvas(picture) : picture;
    const surface = calculateImageSizeData(pictureSize(image));
    const canvas = Object.assign(document.createElement('canvas'), surface);
    const context = canvas.getContext('2d')!;
    context.drawImage(image, 0, 0, surface.width, surface.height);
    paintLines(context, lines);
    return pngOf(canvas);
  }
}
