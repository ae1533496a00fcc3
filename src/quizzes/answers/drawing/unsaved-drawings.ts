import { DestroyRef, Injectable, computed, inject, signal } from '@angular/core';
import { type Observable, forkJoin, of } from 'rxjs';
import { type Drawing, emptyDrawing } from './drawn-lines';

interface DrawingAnswer {
  /** Answers when nothing unsaved is left. */
  storeLines(): Observable<unknown>;
}

/**
 * What people have drawn and not stored yet. The answering page provides it: whatever leads on from a question, saves
 * or submits first waits for `store`.
 */
@Injectable()
export class UnsavedDrawings {
  /** By the id of the option that is drawn on. It goes through JSON. */
  readonly drawings = signal<Readonly<Record<number, Drawing>>>({});
  readonly areThere = computed(() => Object.keys(this.drawings()).some(id => this.has(Number(id))));
  private readonly shown = new Set<DrawingAnswer>();

  /** To be called when it is constructed. */
  join(answer: DrawingAnswer) {
    this.shown.add(answer);
    inject(DestroyRef).onDestroy(() => this.shown.delete(answer));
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

  /** Does what the tick does, for the question that shows. When that fails, people have been told. */
  store(): Observable<unknown> {
    return forkJoin([of(null), ...[...this.shown].map(answer => answer.storeLines())]);
  }
}
