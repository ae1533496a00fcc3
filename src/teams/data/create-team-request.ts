import { ProgramSettings } from './program-settings';

export class CreateTeamRequest {
  readonly program: ProgramSettings;

  constructor({ program }: { program: Partial<ProgramSettings> }) {
    this.program = new ProgramSettings(program);
  }
}
