import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { MassUploadStepBase } from './mass-upload-step-base';

@Component({
  selector: 'zel-mass-upload-complete',
  imports: [MatIcon, TranslatePipe],
  template: `
    <p>{{ 'MASS_UPLOAD.HEADER.USERS_COMPLETE_SECOND' | translate }}</p>
    <mat-icon>check_circle</mat-icon>
  `,
  styleUrl: './information-step.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MassUploadCompleteComponent extends MassUploadStepBase {}
