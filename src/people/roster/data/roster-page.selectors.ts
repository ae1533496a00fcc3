import { createSelector } from '@ngxs/store';
import { RosterPermissionSelectors } from './roster-permission.selectors';
import { AppConstants } from '~/core/build/app-constants';
import { PlatformState } from '~/core/layout/platform.state';

export class RosterPageSelectors {
  /** The roster can't be edited on phones and in the mobile apps. */
  static readonly canEdit = createSelector(
    [RosterPermissionSelectors.canEdit, PlatformState.isMobile],
    (canEdit, isMobile) => canEdit && !isMobile && !AppConstants.isNative,
  );
}
