import { createSelector } from '@ngxs/store';
import { ProgramState } from './program.state';
import { ProgramsState } from './programs.state';
import { FieldImageUploaderSelectors } from '~/files/image-field/data/field-image-uploader.selectors';

export class ProgramSelectors {
  static readonly program = ProgramState.program;
  static readonly programLocation = ProgramState.programLocation;
  static readonly isNewProgram = createSelector([ProgramState.program], program => program?.id === 0);
  static readonly programName = createSelector([ProgramState.program], program => program?.name ?? '');

  static readonly canDelete = createSelector(
    [ProgramState.program, ProgramsState.systemProgramId],
    (program, systemProgramId) => !!program && program.id !== systemProgramId,
  );

  static readonly canSave = createSelector(
    [ProgramState.programForm, FieldImageUploaderSelectors.isUploading, ProgramState.isSaving],
    ({ status, dirty }, isUploading, isSaving) => status === 'VALID' && !!dirty && !isUploading && !isSaving,
  );
}
