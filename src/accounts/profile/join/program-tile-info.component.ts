import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { DataTileInfoComponent } from '~/shared/tiles/data-tile-info.component';

@Component({
  selector: 'zel-program-tile-info',
  imports: [DataTileInfoComponent],
  template: `
    <zel-data-tile-info [avatarPath]="avatarPath()" [personId]="null" [subtitle]="subtitle()" [title]="title()" />
  `,
  host: { style: 'display: block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProgramTileInfoComponent {
  readonly title = input<string>();
  readonly subtitle = input<string | null>();
  readonly avatarPath = input<string | null>();
}
