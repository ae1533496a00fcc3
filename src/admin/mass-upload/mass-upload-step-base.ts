import { Directive, input } from '@angular/core';
import { MassUploadStep } from './data/mass-upload.enums';

@Directive()
export abstract class MassUploadStepBase {
  readonly step = input(MassUploadStep.choose);

  protected readonly steps = MassUploadStep;
}
