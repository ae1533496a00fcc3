import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { MassUploadStep } from './data/mass-upload.enums';
import { MassUploadStepBase } from './mass-upload-step-base';

const texts: Partial<Record<MassUploadStep, string>> = {
  [MassUploadStep.parsing]: 'MASS_UPLOAD.HEADER.ANALYZING',
  [MassUploadStep.uploading]: 'MASS_UPLOAD.HEADER.USERS_UPLOADING',
  [MassUploadStep.inviting]: 'MASS_UPLOAD.HEADER.INVITING',
};

@Component({
  selector: 'zel-mass-upload-loading',
  imports: [MatProgressSpinner, TranslatePipe],
  template: `
    <p id="mass-upload-loading-text" role="status">{{ text() | translate: { count: count() ?? 0 } }}</p>
    <mat-spinner aria-labelledby="mass-upload-loading-text" diameter="50" />
  `,
  styleUrl: './information-step.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MassUploadLoadingComponent extends MassUploadStepBase {
  readonly count = input<number>();

  protected readonly text = computed(() => texts[this.step()]);
}
