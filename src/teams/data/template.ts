import { BaseEntity } from '~/core/models/base-entity';

/** The pattern from which a team is made. Switches and labels are named as in a team's features. */
export class Template extends BaseEntity {
  name!: string;
  /** The path of its picture. */
  typeIcon?: string | null;
  /** Public: offered where a team's template is chosen. */
  isActive!: boolean;
  isDefault!: boolean;
  calendarEnabled!: boolean;
  calendarLabel!: string;
  chatEnabled!: boolean;
  chatLabel!: string;
  contentCreatorEnabled!: boolean;
  contentCreatorLabel!: string;
  dashboardEnabled!: boolean;
  dashboardLabel!: string;
  positionsBoardEnabled!: boolean;
  positionsBoardLabel!: string;
  quizEnabled!: boolean;
  quizLabel!: string;
  rosterEnabled!: boolean;
  rosterLabel!: string;

  constructor(record?: Partial<Template>) {
    super(record);
  }
}
