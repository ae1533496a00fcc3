import { ChangeDetectionStrategy, Component } from '@angular/core';
import { BenchCaseComponent } from '../bench-case.component';
import { FileKind } from '~/core/enums/files';
import { FileIconComponent } from '~/shared/file-icons/file-icon.component';
import { ShortFileSizePipe } from '~/shared/file-icons/short-file-size.pipe';

@Component({
  imports: [BenchCaseComponent, FileIconComponent, ShortFileSizePipe],
  template: `
    @for (file of files; track file.name) {
      <bench-case [name]="file.name">
        <div class="sizes">
          <zel-file-icon [file]="file" />
          <zel-file-icon [file]="file" [fontSize]="40" [height]="40" [width]="40" />
          {{ file.size | fileSize }}
        </div>
      </bench-case>
    }
  `,
  styles: `
    .sizes {
      display: flex;
      gap: 16px;
      align-items: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FileIconsBench {
  protected readonly files = [
    { name: 'Folder', fileType: FileKind.Directory, size: 0 },
    { name: 'PDF', fileType: FileKind.Pdf, fileExtension: '.pdf', size: 1_536_000 },
    { name: 'Document', fileType: FileKind.Document, fileExtension: '.docx', size: 40_000 },
    { name: 'Spreadsheet', fileType: FileKind.Spreadsheet, fileExtension: '.xlsx', size: 600 },
    { name: 'Presentation', fileType: FileKind.Presentation, fileExtension: '.pptx', size: 9_000_000 },
    { name: 'Text', fileType: FileKind.Document, fileExtension: '.txt', size: 500 },
    { name: 'Archive', fileType: FileKind.Document, fileExtension: '.tar.gz', size: 5_000_000_000 },
    { name: 'Video', fileType: FileKind.Video, fileExtension: '.MP4', size: 99_000_000 },
    { name: 'Music', fileType: FileKind.Audio, fileExtension: '.mp3', size: 3_000_000 },
  ];
}
