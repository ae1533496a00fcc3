import { HttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, NgModule, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { provideStates } from '@ngxs/store';
import { map } from 'rxjs';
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
  private readonly http = inject(HttpClient);

  protected readonly isSignedIn = toSignal(
    this.http.post('/api/Authorization/Login', { userName: 'coach', password: 'demo' }).pipe(map(() => true)),
  );

  constructor() {
    DirectoryApiService.feature = FeatureKind.PositionsBoard;
  }
}
