import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { select } from '@ngxs/store';
import { BenchCaseComponent } from '../bench-case.component';
import { signInAsCoach } from '../sign-in-as-coach';
import { EditImageDialogModule } from '~/accounts/edit-image/edit-image-dialog.module';
import { openProfileDialog } from '~/accounts/profile/data/profile-dialog';
import type { DialogOpener } from '~/core/dialogs/dialog-opener';
import { FieldImageUploaderSelectors } from '~/files/image-field/data/field-image-uploader.selectors';
import { ImageUploaderMode } from '~/files/image-field/data/image-uploader.enums';
import { ImageUploaderModule } from '~/files/image-field/image-uploader.module';
import { type EditImageDialogData, ImageEditor } from '~/shared/directories/image-editor';

const { Default, Minimized } = ImageUploaderMode;

const fields = [
  { name: 'round', mode: Default, size: 250, path: null },
  { name: 'square', mode: Default, size: 160, path: '/api/File/Preview/902', isSquare: true, label: 'Title image' },
  { name: 'minimized', mode: Minimized, size: 126, path: null },
  { name: 'minimized square', mode: Minimized, size: 126, path: '/api/File/Preview/903', isSquare: true },
  { name: 'without editing', mode: Default, size: 160, path: null, isPlain: true },
  { name: 'missing picture', mode: Default, size: 160, path: '/api/File/Preview/999' },
];

interface Dialog {
  name: string;
  data: EditImageDialogData;
  open?: DialogOpener;
}

const dialogs: Dialog[] = [
  { name: 'Logo', data: { showSquareBorder: true } },
  { name: 'Photo', data: { title: 'Change photo' }, open: openProfileDialog },
  { name: 'Cover', data: { title: 'Change cover', icon: 'image', showBorder: false, width: 215, height: 125 } },
];

@Component({
  imports: [BenchCaseComponent, EditImageDialogModule, ImageUploaderModule, MatButton, ReactiveFormsModule],
  template: `
    @if (isSignedIn()) {
      <form [formGroup]="form">
        @for (field of fields; track field.name) {
          <bench-case [name]="field.name">
            <zel-field-image-uploader
              [formControlName]="field.name"
              [height]="field.size"
              [isFree]="true"
              [label]="field.label"
              [provideEdit]="!field.isPlain"
              [showSquareBorder]="field.isSquare"
              [uploaderMode]="field.mode"
              [width]="field.size"
            />
            <output>{{ values()[field.name] ?? 'null' }}</output>
          </bench-case>
        }
      </form>
      <bench-case name="page">
        <button matButton="outlined" [disabled]="isUploading()">Save the page</button>
        <button matButton="outlined" (click)="form.patchValue({ round: '/api/File/Preview/101' })">Next person</button>
      </bench-case>
      <bench-case name="dialog">
        @for (dialog of dialogs; track dialog.name) {
          <button matButton="outlined" (click)="chooser.click()">{{ dialog.name }}</button>
          <input #chooser hidden type="file" (change)="editSelectedImage(chooser, dialog)" />
        }
        <output>{{ answer() }}</output>
      </bench-case>
    }
  `,
  styles: `
    output {
      display: block;
      margin-top: 8px;
    }

    button {
      margin-right: 8px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageFieldBench {
  private readonly editor = inject(ImageEditor);

  protected readonly fields = fields;
  protected readonly dialogs = dialogs;
  protected readonly isSignedIn = signInAsCoach();
  protected readonly isUploading = select(FieldImageUploaderSelectors.isUploading);
  protected readonly form = new FormGroup(
    Object.fromEntries(fields.map(({ name, path }) => [name, new FormControl(path)])),
  );
  protected readonly values = toSignal(this.form.valueChanges, { initialValue: this.form.value });
  protected readonly answer = signal('');

  protected editSelectedImage(chooser: HTMLInputElement, { data, open }: Dialog) {
    const file = chooser.files?.[0];
    chooser.value = '';
    this.editor.edit({ ...data, file }, open).subscribe(path => this.answer.set(String(path)));
  }
}
