import { MassUploadLayoutState } from './mass-upload-layout.state';

export class MassUploadLayoutSelectors {
  static readonly activeStep = MassUploadLayoutState.activeStep;
  static readonly includeFirstRow = MassUploadLayoutState.includeFirstRow;
}
