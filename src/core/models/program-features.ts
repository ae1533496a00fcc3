import { BaseEntity } from './base-entity';

export class ProgramFeatures extends BaseEntity {
  programId!: number;
  chatInAnyProgramEnabled!: boolean;
  chatEnabled!: boolean;
  calendarEnabled!: boolean;
  dashboardEnabled!: boolean;
  positionsBoardEnabled!: boolean;
  quizEnabled!: boolean;
  rosterEnabled!: boolean;
  contentCreatorEnabled!: boolean;
  chatLabel?: string;
  calendarLabel?: string;
  dashboardLabel?: string;
  positionsBoardLabel?: string;
  quizLabel?: string;
  rosterLabel?: string;

  constructor(record?: Partial<ProgramFeatures>) {
    super(record);
  }
}
