import { ChangeDetectionStrategy, Component, NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { signInAsCoach } from '../../sign-in-as-coach';
import { FolderBoardComponent } from './folder-board.component';
import { FeatureKind } from '~/core/enums/features';
import { NotificationsByFeatureModule } from '~/notifications/notifications-by-feature.module';
import { DirectoriesState } from '~/shared/directories/data/directories.state';
import { DirectoryApiService } from '~/shared/directories/data/directory-api.service';

@NgModule({ imports: [NotificationsByFeatureModule], providers: [provideStates([DirectoriesState])] })
class BoardStatesModule {}

/** A board with the coach's folders on the stand-in server; #/workbench/folder-board/3 holds 500 entries. */
@Component({
  imports: [BoardStatesModule, FolderBoardComponent],
  template: `
    @if (isSignedIn()) {
      <folder-board />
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
