import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { DashboardPostItem } from '../data/dashboard-post-item';
import type { Conversation } from '~/core/models/conversation';
import type { CurrentUser } from '~/core/models/current-user';

/** A post: to be read, changed or written, with its comments below it. */
@Component({ selector: 'post', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class PostComponent {
  /** None yet for a new post. */
  readonly post = input<DashboardPostItem | null>(null);
  readonly currentUser = input.required<CurrentUser>();
  /** Given while the post's comments are open. */
  readonly conversation = input<Conversation | null>();
  readonly commentsCount = input(0);
  readonly hasUnread = input(false);
  /** On a phone's sheet, with its comments. */
  readonly isStandalone = input(false);
  readonly isMobile = input(false);
  readonly isOnline = input(true);
  /** The comment to be brought into view. */
  readonly messageUid = input<string | null>();
  readonly isNewComment = input(false);
}
