import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { BenchCaseComponent } from '../bench-case.component';
import { signInAsCoach } from '../sign-in-as-coach';
import { sampleContacts, sampleFiles } from './sample-entries';
import { FileKind } from '~/core/enums/files';
import { FileFilterComponent } from '~/files/grid/file-filter.component';
import { FileTileComponent } from '~/files/grid/file-tile.component';

@Component({
  imports: [BenchCaseComponent, FileFilterComponent, FileTileComponent],
  template: `
    <bench-case name="filter">
      <zel-file-filter [selectedFilterItems]="kinds()" (filterChange)="filterByFileKind($event)" />
    </bench-case>
    <bench-case name="filter on a phone, media only">
      <zel-file-filter
        [defaultFilterItems]="media"
        [isMobile]="true"
        [selectedFilterItems]="kinds()"
        (filterChange)="filterByFileKind($event)"
      />
    </bench-case>
    @if (isSignedIn()) {
      <bench-case name="every kind">
        <div class="tiles">
          @for (file of files; track file.id) {
            <zel-file-tile
              [canDownload]="true"
              [contacts]="contacts"
              [entry]="file"
              [isLibraryItem]="true"
              [tooltipText]="$first ? 'Shared with you' : null"
            />
          }
        </div>
      </bench-case>
      <bench-case name="selected, dragged, several on a phone, attachment">
        <div class="tiles">
          <zel-file-tile [entry]="files[0]" [selected]="true" />
          <zel-file-tile [dragged]="true" [entry]="files[0]" />
          <zel-file-tile [entry]="files[0]" [isMobile]="true" [multiSelected]="true" [selected]="true" />
          <zel-file-tile [entry]="files[1]" [isMobile]="true" [multiSelected]="true" />
          <zel-file-tile [entry]="files[1]" [showOwnerImage]="true" />
        </div>
      </bench-case>
    }
  `,
  styles: `
    .tiles {
      --tiles-in-row: 5;

      display: flex;
      flex-wrap: wrap;

      @media (width < 960px) {
        --tiles-in-row: 2;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FileTilesBench {
  protected readonly isSignedIn = signInAsCoach();
  protected readonly files = sampleFiles;
  protected readonly contacts = sampleContacts;
  protected readonly media = [FileKind.Image, FileKind.Video, FileKind.Audio];
  protected readonly kinds = signal<FileKind[]>([]);

  protected filterByFileKind(items: { fileType: FileKind }[]) {
    this.kinds.set(items.map(({ fileType }) => fileType));
  }
}
