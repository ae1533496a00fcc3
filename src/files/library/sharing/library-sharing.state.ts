import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { UpdateFormValue } from '@ngxs/form-plugin';
import { Action, type NgxsOnInit, Selector, State, type StateContext, Store } from '@ngxs/store';
import { patch } from '@ngxs/store/operators';
import { switchMap, tap } from 'rxjs';
import { LibraryFileSharingApiService } from './library-file-sharing-api.service';
import * as LibrarySharingActions from './library-sharing.actions';
import { withSharingChanges } from './sharing-changes';
import { Failures } from '~/core/api/failures';
import { RecordRequests } from '~/core/api/record-requests';
import { LibraryFileSharing } from '~/core/models/library-file-sharing';
import { CurrentUserState } from '~/core/session/current-user.state';
import { forgetWithTeam } from '~/core/session/forget-with-team';
import { withListChanges } from '~/core/store/list-changes';
import { ShowSuccessToastr } from '~/core/toasts/toast-notification.actions';
import { UpdateRecentFilesPositionAfterChanges } from '~/files/data/files.actions';
import { UpdatePositionOfRecentFoldersAfterChanges } from '~/files/library/data/folders.actions';
import { LibraryEventsService } from '~/files/library/data/library-events.service';
import { LibraryListing } from '~/files/library/data/library-listing';
import { LibraryPermissionSelectors } from '~/files/library/data/library-permission.selectors';
import { AccessFormState } from '~/shared/assign/access-form.state';
import { AccessLevel } from '~/shared/assign/access-level';

export interface LibrarySharingStateModel {
  current: LibraryFileSharing | null;
}

type Context = StateContext<LibrarySharingStateModel>;

/** Who may see and edit the entry that is being shared. */
@State<LibrarySharingStateModel>({ name: 'librarySharingState', defaults: { current: null } })
@Injectable()
export class LibrarySharingState implements NgxsOnInit {
  readonly ngxsOnInit = forgetWithTeam<LibrarySharingStateModel>(patch({ current: null }));

  private readonly api = inject(LibraryFileSharingApiService);
  private readonly events = inject(LibraryEventsService);
  private readonly failures = inject(Failures);
  private readonly listing = inject(LibraryListing);
  private readonly store = inject(Store);
  private readonly translate = inject(TranslateService);
  private readonly requests = new RecordRequests();

  @Selector()
  static current({ current }: LibrarySharingStateModel) {
    return current;
  }

  @Action(LibrarySharingActions.LoadSharing, { cancelUncompleted: true })
  load({ dispatch, patchState }: Context, { payload: id }: LibrarySharingActions.LoadSharing) {
    if (!this.store.selectSnapshot(LibraryPermissionSelectors.canViewSharing)) {
      patchState({ current: null });
      return;
    }
    return this.requests
      .load(id, () => this.api.get(id))
      .pipe(
        this.failures.say('FM.MESSAGE.SHARING_NOT_LOADED'),
        this.listing.renewWhenGone(),
        this.listing.whileInTeam(),
        tap(current => {
          patchState({ current });
          dispatch(
            new UpdateFormValue({ path: AccessFormState.accessFromPath, value: { accessLevel: AccessLevel.View } }),
          );
        }),
      );
  }

  @Action(LibrarySharingActions.UpdateSharing)
  update({ dispatch, getState, patchState }: Context, { payload }: LibrarySharingActions.UpdateSharing) {
    const { current } = getState();
    if (!current) return;
    const save = () =>
      this.api
        .get(current.id)
        .pipe(switchMap(stored => this.api.update(this.toRequest(withSharingChanges(stored, current, payload)))));
    return this.requests.save(current.id, save).pipe(
      this.failures.say('FM.MESSAGE.SHARE_FAILED'),
      this.listing.whileInTeam(),
      tap(saved => {
        // By now the sheet may be open again, also for another entry: what it shows is what its changes are told from.
        if (getState().current === current) patchState({ current: saved });
        this.events.updateSharingStatus(saved);
        dispatch([
          new ShowSuccessToastr(this.translate.instant('TOASTR_NOTIFICATION.LIBRARY.SHARE_COMPLETED')),
          new UpdateRecentFilesPositionAfterChanges([saved.id]),
          new UpdatePositionOfRecentFoldersAfterChanges([saved.id]),
        ]);
      }),
    );
  }

  @Action(LibrarySharingActions.UnshareEntries)
  unshare(_: Context, { payload: ids }: LibrarySharingActions.UnshareEntries) {
    return this.api.unshare(ids).pipe(
      this.failures.say('FM.MESSAGE.UNSHARE_FAILED'),
      tap(withdrawn => withdrawn && this.events.unshareEntry(withdrawn)),
    );
  }

  /** The sheet doesn't list whoever shares: unless they own the entry, they would lose it. */
  private toRequest(sharing: LibraryFileSharing) {
    const userId = this.store.selectSnapshot(CurrentUserState.userId)!;
    if (userId === sharing.ownerId) return sharing;
    const personIds = withListChanges(sharing.editAccess.personIds, [], [userId]);
    return new LibraryFileSharing({ ...sharing, editAccess: { ...sharing.editAccess, personIds } });
  }
}
