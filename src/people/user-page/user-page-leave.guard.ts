import { Injectable } from '@angular/core';
import { tap } from 'rxjs';
import type { UserPageComponent } from './user-page.component';
import { UnsavedChangesGuard } from '~/shared/page-bases/unsaved-changes.guard';

@Injectable()
export class UserPageLeaveGuard extends UnsavedChangesGuard {
  override canDeactivate(page: UserPageComponent | null) {
    return super.canDeactivate(page).pipe(tap(canLeave => canLeave && page?.clearUserData()));
  }
}
