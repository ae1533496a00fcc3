import { ChangeDetectionStrategy, Component, type OnInit } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { LoadAllChatConversations } from '~/chat/data/chat-conversations.actions';
import { LoadGroupsForAllUsersPrograms } from '~/core/session/common-groups.actions';
import { BaseHubConnectionComponent } from '~/hub/base-hub-connection.component';

/** The chat alone in a window, without menus, header and panels. */
@Component({
  selector: 'external',
  imports: [RouterOutlet],
  template: '<router-outlet />',
  styles: `
    :host > ::ng-deep :not(router-outlet) {
      height: 100%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExternalComponent extends BaseHubConnectionComponent implements OnInit {
  override ngOnInit() {
    super.ngOnInit();
    this.store.dispatch([new LoadGroupsForAllUsersPrograms(), new LoadAllChatConversations()]);
  }
}
