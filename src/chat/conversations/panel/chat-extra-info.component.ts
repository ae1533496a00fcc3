import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { Contact } from '~/core/models/contact';

@Component({
  selector: 'chat-extra-info',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatExtraInfoComponent {
  readonly isChatPrivate = input(false);
  readonly systemMessageUsers = input<Contact[]>([]);
  readonly systemMessageSidenavTitle = input('');
  readonly closeSideNav = output();
  readonly editMembers = output();
}
