import { createSelector } from '@ngxs/store';
import { ChatPermissionSelectors } from './chat-permission.selectors';
import { FeatureSelectors } from '~/core/session/features.selectors';

export class ChatViewSelectors {
  /** The person's role allows it and the team has its chat switched on. */
  static readonly canViewChat = createSelector(
    [ChatPermissionSelectors.canView, FeatureSelectors.feature],
    (canView, feature) => canView && !!feature?.chatEnabled,
  );
}
