import { DestroyRef, Injectable, computed, inject, signal } from '@angular/core';
import { type Observable, tap } from 'rxjs';
import { type Drawing, emptyDrawing } from './drawn-lines';
import { DrawnPictures } from './drawn-pictures';

/** An option while people draw on it. */
interface ShownDrawing {
  answerId(): number;
  /** A line under way ends here. */
  endLine(): void;
  /** Does what the tick does. */
  store(): Observable<string>;
}

/**
 * What people have drawn and not stored yet. The answering page provides it, and stores it all before it saves or
 * submits.
 */
@Injectable()
export class UnsavedDrawings {
  private readonly pictures = inject(DrawnPictures);

  /** By the id of the option that is drawn on. It goes through JSON. */
  readonly drawings = signal<Readonly<Record<number, Drawing>>>({});
  readonly areThere = computed(() => Object.keys(this.drawings()).some(id => this.has(Number(id))));
  private readonly shown = new Set<ShownDrawing>();

  /** To be called when it is constructed. */
  join(drawing: ShownDrawing) {
    this.shown.add(drawing);
    inject(DestroyRef).onDestroy(() => this.shown.delete(drawing));
  }

  of(answerId: number) {
    return this.drawings()[answerId] ?? emptyDrawing;
  }

  has(answerId: number) {
    return !!this.of(answerId).lines.length;
  }

  set(answerId: number, drawing: Drawing) {
    this.drawings.update(drawings => ({ ...drawings, [answerId]: drawing }));
  }

  /** For whatever leads on from a question. */
  endLines() {
    this.shown.forEach(drawing => drawing.endLine());
  }

  /** Stores the picture with the lines in it, be it on the screen or not, and answers with its path. */
  store(answerId: number, picture: string) {
    const shown = [...this.shown].find(drawing => drawing.answerId() === answerId);
    if (shown) return shown.store();
    return this.pictures.store(picture, this.of(answerId).lines).pipe(tap(() => this.set(answerId, emptyDrawing)));
  }
}
