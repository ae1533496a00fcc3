import { DestroyRef, Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { dispatch } from '@ngxs/store';
import { filter, fromEvent, take } from 'rxjs';
import type { FileEntry } from '~/files/data/file-entry';
import { MoveEntries } from '~/files/library/data/file-manager.actions';
import { takesDrop } from '~/files/library/data/page-rules';

/** What is being dragged over the page, tiles or files from outside, and the folder under the pointer. */
@Injectable()
export class EntryDragging {
  private readonly destroyRef = inject(DestroyRef);
  private readonly move = dispatch(MoveEntries);
  private draggedIds: number[] = [];

  readonly dragFile = signal<FileEntry | null>(null);
  readonly dropHover = signal<FileEntry | null>(null);
  readonly internalDrag = computed(() => !!this.dragFile());

  /** A selected tile takes the whole selection along. */
  onDragStart({ dataTransfer }: DragEvent, entry: FileEntry, selectedIds: ReadonlySet<number>) {
    this.draggedIds = selectedIds.has(entry.id) ? [...selectedIds] : [entry.id];
    this.dragFile.set(entry);
    if (dataTransfer) dataTransfer.effectAllowed = 'move';
    dataTransfer?.setData('text/plain', entry.name);
    // A tile that was scrolled out of the page never hears the end of its drag.
    fromEvent<PointerEvent>(document, 'pointermove')
      .pipe(
        filter(({ buttons }) => !buttons),
        take(1),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => this.onDragEnd());
  }

  onDragOver(event: DragEvent, folder: FileEntry, canUpload: boolean) {
    const isUpload = canUpload && !!event.dataTransfer?.types.includes('Files');
    if (!(this.internalDrag() || isUpload) || !takesDrop(folder, this.draggedIds)) return;
    event.preventDefault();
    this.dropHover.set(folder);
  }

  onDragLeave() {
    this.dropHover.set(null);
  }

  /** Files from outside are the drop zone's, which hears the event next. */
  onDrop(event: DragEvent) {
    const folder = this.dropHover();
    if (folder && this.internalDrag()) {
      event.preventDefault();
      this.move({ ids: this.draggedIds, to: folder.id });
    }
    this.onDragEnd();
  }

  onDragEnd() {
    this.draggedIds = [];
    this.dragFile.set(null);
    this.dropHover.set(null);
  }
}
