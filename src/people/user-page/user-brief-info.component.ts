import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { ProfilePhotoComponent } from '~/shared/people/profile-photo.component';

@Component({
  selector: 'zel-user-brief-info',
  imports: [ProfilePhotoComponent],
  template: `
    <zel-profile-photo
      alwaysMenu
      [canEdit]="canEditUsers()"
      [photo]="userPhoto()"
      (changeImage)="changeImage.emit()"
      (removeImage)="removeImage.emit()"
    />
    <h1>{{ userFullName() }}</h1>
  `,
  styles: `
    h1 {
      min-height: 24px;
      margin: 12px 0 0;
      font: var(--heading-section);
      text-align: center;
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserBriefInfoComponent {
  readonly userPhoto = input<string | null>();
  readonly userFullName = input('');
  readonly canEditUsers = input(false);
  readonly changeImage = output();
  readonly removeImage = output();
}
