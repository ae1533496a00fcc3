import { Directive, computed, inject, input, output, signal } from '@angular/core';
import { dispatch } from '@ngxs/store';
import { FileUploadHelper } from '~/files/data/file-upload.helper';
import { LibraryListing } from '~/files/library/data/library-listing';
import { UploadFolders } from '~/files/library/data/upload.actions';

/** Marks a drag that began on the page: a tile's picture would pass for a file from outside. */
const innerDragType = 'application/x-zel-inner-drag';

/** Uploads the files and folders that are dropped on its element. */
@Directive({
  selector: '[drop-document]',
  exportAs: 'dropDocument',
  host: {
    '[class.drop-over]': 'isOver()',
    '(document:dragstart)': 'markAsInner($event)',
    '(dragenter)': 'enter($event)',
    '(dragover)': 'offer($event)',
    '(dragleave)': 'leave($event)',
    '(drop)': 'take($event)',
  },
})
export class DropDocumentDirective {
  private readonly listing = inject(LibraryListing);
  private readonly upload = dispatch(UploadFolders);
  /** A drag enters the next element before it leaves the former. */
  private readonly lastEntered = signal<EventTarget | null>(null);

  readonly canDrag = input<boolean | null | undefined>(false);
  /** Without it, the open folder. */
  readonly folderId = input<number | null>();
  /** Some of the drop could not be read; nothing of it goes up. */
  readonly dragError = output();

  readonly isOver = computed(() => !!this.canDrag() && !!this.lastEntered());

  protected markAsInner({ dataTransfer }: DragEvent) {
    dataTransfer?.setData(innerDragType, 'true');
  }

  protected enter(event: DragEvent) {
    if (bringsFiles(event)) this.lastEntered.set(event.target);
    this.offer(event);
  }

  /** Also where nothing may be dropped: the browser would open the file in the client's place. */
  protected offer(event: DragEvent) {
    if (!bringsFiles(event)) return;
    event.preventDefault();
    event.dataTransfer!.dropEffect = this.canDrag() ? 'copy' : 'none';
  }

  protected leave({ target }: DragEvent) {
    if (target === this.lastEntered()) this.lastEntered.set(null);
  }

  protected async take(event: DragEvent) {
    this.lastEntered.set(null);
    if (!bringsFiles(event)) return;
    event.preventDefault();
    if (!this.canDrag()) return;
    const folderId = this.folderId() ?? this.listing.filter.folderId;
    const dropped = await FileUploadHelper.getFilesListAsync(event.dataTransfer!);
    if (!dropped) this.dragError.emit();
    else if (dropped.length) this.upload(dropped, folderId);
  }
}

function bringsFiles({ dataTransfer }: DragEvent) {
  return !!dataTransfer?.types.includes('Files') && !dataTransfer.types.includes(innerDragType);
}
