import { BaseModel } from '~/core/models/base-model';

/** What the features are called where nobody has named them. */
export class DefaultFeaturesLabel extends BaseModel {
  calendarLabel!: string;
  chatLabel!: string;
  contentCreatorLabel!: string;
  dashboardLabel!: string;
  positionsBoardLabel!: string;
  quizLabel!: string;
  rosterLabel!: string;

  constructor(record?: Partial<DefaultFeaturesLabel>) {
    super(record);
  }
}
