import { BaseEntity } from '~/core/models/base-entity';

/** A team's features as its settings edit them. A label of null means the default one. */
export class ProgramFeaturesModel extends BaseEntity {
  chatEnabled!: boolean;
  dashboardEnabled!: boolean;
  calendarEnabled!: boolean;
  rosterEnabled!: boolean;
  positionsBoardEnabled!: boolean;
  quizEnabled!: boolean;
  chatLabel?: string | null;
  dashboardLabel?: string | null;
  calendarLabel?: string | null;
  rosterLabel?: string | null;
  positionsBoardLabel?: string | null;
  quizLabel?: string | null;
  defaultDashboardLabel?: string;
  defaultCalendarLabel?: string;
  defaultRosterLabel?: string;
  defaultPositionsBoardLabel?: string;
  defaultQuizLabel?: string;
  defaultContentCreatorLabel?: string;

  constructor(record?: Partial<ProgramFeaturesModel>) {
    super(record);
  }
}
