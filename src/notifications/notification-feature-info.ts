import { NotificationType } from '~/core/enums/notifications';
import type { ProgramFeatures } from '~/core/models/program-features';

const labels: Partial<Record<NotificationType, keyof ProgramFeatures>> = {
  [NotificationType.Calendar]: 'calendarLabel',
  [NotificationType.Chat]: 'chatLabel',
  [NotificationType.VideoCall]: 'chatLabel',
  [NotificationType.Dashboard]: 'dashboardLabel',
  [NotificationType.DashboardComment]: 'dashboardLabel',
  [NotificationType.PositionsBoard]: 'positionsBoardLabel',
  [NotificationType.Quiz]: 'quizLabel',
  [NotificationType.Expire24h]: 'quizLabel',
  [NotificationType.ExpireGrading]: 'quizLabel',
  [NotificationType.QuizExpired]: 'quizLabel',
};

const switches: Partial<Record<NotificationType, keyof ProgramFeatures>> = {
  [NotificationType.Calendar]: 'calendarEnabled',
  [NotificationType.KeyEvents]: 'calendarEnabled',
  [NotificationType.Chat]: 'chatEnabled',
  [NotificationType.Dashboard]: 'dashboardEnabled',
  [NotificationType.PositionsBoard]: 'positionsBoardEnabled',
  [NotificationType.Quiz]: 'quizEnabled',
};

export class NotificationFeatureInfo {
  /** What the team calls the feature that a kind comes from; empty when it has no name of its own. */
  static getName(type: NotificationType, features: ProgramFeatures): string {
    const label = labels[type];
    return label ? ((features[label] as string | null | undefined) ?? '') : '';
  }

  /** Kinds without a switch are always on. */
  static getEnabled(type: NotificationType, features: ProgramFeatures): boolean {
    const name = switches[type];
    return name ? !!features[name] : true;
  }
}
