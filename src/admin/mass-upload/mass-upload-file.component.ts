import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

@Component({
  selector: 'zel-mass-upload-file',
  imports: [TranslatePipe],
  template: `
    <p>{{ 'MASS_UPLOAD.HEADER.SELECT' | translate }}</p>
  `,
  styleUrl: './information-step.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MassUploadFileComponent {}
