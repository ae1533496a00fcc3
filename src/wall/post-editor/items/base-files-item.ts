import { DestroyRef, Directive, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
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
    const request = answer && (await this.requestFor(answer));
    if (request && !this.toolbar.destroyed) this.exec.emit(request);
  }

  protected abstract sheetData(): SelectEntriesSheetData;

  protected abstract requestFor(answer: SelectEntriesAnswer): CommandRequest | Promise<CommandRequest>;

  protected text(key: string): string {
    return this.translate.instant(key);
  }
}
