import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EmptyStateComponent } from '~/shared/empty-states/empty-state.component';

@Component({
  selector: 'empty-required-actions',
  imports: [EmptyStateComponent, TranslatePipe],
  template: `
    <zel-empty-state icon="done_all" [title]="'CHAT.CHATS.EMPTY_REQUIRED_ACTIONS' | translate" />
  `,
  host: { role: 'status' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmptyRequiredActionsComponent {}
