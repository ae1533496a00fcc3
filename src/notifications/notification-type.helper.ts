import { FeatureKind } from '~/core/enums/features';
import { NotificationType } from '~/core/enums/notifications';

const features: Partial<Record<NotificationType, FeatureKind>> = {
  [NotificationType.Calendar]: FeatureKind.Calendar,
  [NotificationType.KeyEvents]: FeatureKind.Calendar,
  [NotificationType.Chat]: FeatureKind.Chat,
  [NotificationType.Dashboard]: FeatureKind.Dashboard,
  [NotificationType.DashboardComment]: FeatureKind.Dashboard,
  [NotificationType.PositionsBoard]: FeatureKind.PositionsBoard,
  [NotificationType.Quiz]: FeatureKind.Quiz,
  [NotificationType.Library]: FeatureKind.Library,
};

export class NotificationTypeHelper {
  /** The feature that a notification comes from, or `Empty`. */
  static getFeatureByNotificationType(type: NotificationType) {
    return features[type] ?? FeatureKind.Empty;
  }
}
