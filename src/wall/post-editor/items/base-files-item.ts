import { DestroyRef, Directive, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { EditedPost } from '../edited-post';
import type { FileKind } from '~/core/enums/files';
import { FileFormatsHelper } from '~/files/data/file-formats.helper';
import { injectEntryPicker } from '~/files/picker/data/inject-entry-picker';
import type { SelectEntriesAnswer, SelectEntriesSheetData } from '~/files/picker/data/select-entries-sheet-data';
import type { CommandRequest } from '~/shared/editor/commands/editor-command';
import { BaseEditorToolbarItem } from '~/shared/editor/toolbar/base-editor-toolbar-item';

/** An item that inserts files of the library. */
@Directive()
export abstract class BaseFilesItem extends BaseEditorToolbarItem {
  private readonly pickEntries = injectEntryPicker();
  private readonly post = inject(EditedPost, { optional: true });
  private readonly toolbar = inject(DestroyRef);
  private readonly translate = inject(TranslateService);

  protected abstract readonly kinds: FileKind[];

  override async onClick(event: Event) {
    event.preventDefault();
    const answer = await this.pickEntries({
      canMultiSelect: true,
      isMobile: this.isMobile(),
      types: this.kinds,
      uploadAccept: FileFormatsHelper.getUploadAccept(this.kinds),
      ...this.sheetData(),
    });
    if (!answer) return;
    const insertion = this.insert(answer);
    if (this.post) this.post.insertion = Promise.allSettled([this.post.insertion, insertion]);
    await insertion;
  }

  protected abstract sheetData(): SelectEntriesSheetData;

  protected abstract requestFor(answer: SelectEntriesAnswer): CommandRequest | Promise<CommandRequest>;

  protected text(key: string): string {
    return this.translate.instant(key);
  }

  private async insert(answer: SelectEntriesAnswer) {
    const request = await this.requestFor(answer);
    if (!this.toolbar.destroyed) this.exec.emit(request);
  }
}
