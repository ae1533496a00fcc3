import { ChangeDetectionStrategy, Component } from '@angular/core';
import { signInAsCoach } from '../../sign-in-as-coach';
import { BoardsPageComponent } from './boards-page.component';
import { FeatureKind } from '~/core/enums/features';
import { NotificationsByFeatureModule } from '~/notifications/notifications-by-feature.module';
import { DirectoryApiService } from '~/shared/directories/data/directory-api.service';
import { DirectoriesFeatureModule } from '~/shared/directories/directories-feature.module';

/** A board with the coach's folders on the stand-in server; #/workbench/folder-board/3 holds 500 entries. */
@Component({
  imports: [BoardsPageComponent, DirectoriesFeatureModule, NotificationsByFeatureModule],
  template: `
    @if (isSignedIn()) {
      <boards-page />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FolderBoardBench {
  protected readonly isSignedIn = signInAsCoach();

  constructor() {
    DirectoryApiService.feature = FeatureKind.PositionsBoard;
  }
}
