import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { filter, switchMap } from 'rxjs';
import { BenchCaseComponent } from '../bench-case.component';
import { signInAsCoach } from '../sign-in-as-coach';
import { FileKind } from '~/core/enums/files';
import { FileManagerApiService } from '~/files/data/file-manager-api.service';
import { injectFilePreviewOpener } from '~/files/preview/data/inject-file-preview-opener';
import { FilePreviewModule } from '~/files/preview/file-preview.module';

@Component({
  imports: [BenchCaseComponent, FilePreviewModule, MatButton],
  template: `
    @for (file of files(); track file.id) {
      <bench-case [name]="file.name">
        <button matButton type="button" (click)="openFilePreview({ file })">With toolbar</button>
        <button matButton type="button" (click)="openFilePreview({ file, hideToolbar: true })">Without toolbar</button>
        <button matButton type="button" (click)="openFilePreview({ file, hideToolbar: true, hideClose: true })">
          Bare
        </button>
      </bench-case>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FilePreviewBench {
  private readonly api = inject(FileManagerApiService);

  protected readonly openFilePreview = injectFilePreviewOpener();
  protected readonly files = toSignal(
    toObservable(signInAsCoach()).pipe(
      filter(Boolean),
      switchMap(() =>
        this.api.loadFiles({ folderId: null, limit: 50, fileEntryTypes: [FileKind.Image, FileKind.Video] }),
      ),
    ),
  );
}
