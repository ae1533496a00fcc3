import { Injectable, inject } from '@angular/core';
import { Actions, Store, ofActionDispatched } from '@ngxs/store';
import { switchMap, takeUntil, tap } from 'rxjs';
import { returnComment } from './unsaved-comments';
import type { WallContext } from './wall-changes';
import { DashboardPermissionSelectors } from '../dashboard-permission.selectors';
import type { DashboardPostItem } from '../dashboard-post-item';
import { ClosePostComments, OpenPostComments } from '../dashboard.actions';
import {
  CloseConversation,
  HighlightMentionMessage,
  LoadAllDashboardConversations,
  OpenDashboardConversation,
} from '~/chat/data/chat-conversations.actions';
import { InitNotSentMessage } from '~/chat/data/chat-messages.actions';
import { ConversationsSelectors } from '~/chat/data/conversations/conversations.selectors';
import { ConversationsState } from '~/chat/data/conversations/conversations.state';
import { Failures } from '~/core/api/failures';
import { PlatformState } from '~/core/layout/platform.state';
import type { DashboardPost } from '~/core/models/dashboard-post';

/** A post's comments are a conversation, of which one at a time is open: inside the card, or on a phone's sheet. */
@Injectable({ providedIn: 'root' })
export class PostComments {
  private readonly failures = inject(Failures);
  private readonly store = inject(Store);
  private readonly closings = inject(Actions).pipe(ofActionDispatched(ClosePostComments));

  /** The conversation may be missing: the hub brings posts without it. */
  open({ patchState, dispatch }: WallContext, { payload: post, messageUid }: OpenPostComments) {
    const { conversationId: id, isDisableComments } = post;
    if (!id || isDisableComments || !this.store.selectSnapshot(DashboardPermissionSelectors.canViewComments)) return;
    patchState({ selectedPost: post });
    returnComment(this.store, id);
    return dispatch(new LoadAllDashboardConversations([id])).pipe(
      takeUntil(this.closings),
      switchMap(() =>
        dispatch([
          new CloseConversation(false),
          new HighlightMentionMessage(messageUid ?? null),
          new OpenDashboardConversation(id, messageUid),
          new InitNotSentMessage(id),
        ]),
      ),
      tap({ error: () => dispatch(new ClosePostComments()) }),
      this.failures.say('DASHBOARD.COMMENTS_FAILED'),
    );
  }

  /** The chat's conversations are none of the wall's business. */
  close({ patchState, dispatch }: WallContext) {
    patchState({ selectedPost: null });
    const isOpen = this.store.selectSnapshot(ConversationsSelectors.isDashboardConversation);
    return isOpen ? dispatch(new CloseConversation(false)) : undefined;
  }

  /** Where comments have been turned off, the button that closes them is off as well. */
  closeForbidden({ dispatch }: WallContext, posts: readonly DashboardPost[]) {
    const openId = this.store.selectSnapshot(ConversationsState.currentId);
    const isForbidden = posts.some(post => post.isDisableComments && post.conversationId === openId);
    if (openId && isForbidden) dispatch(new ClosePostComments());
  }

  toggle({ getState, dispatch }: WallContext, post: DashboardPostItem) {
    const openId = this.store.selectSnapshot(ConversationsState.currentId);
    const isOpen = this.isMobile() ? getState().selectedPost?.id === post.id : openId === post.conversationId;
    return dispatch(isOpen ? new ClosePostComments() : new OpenPostComments(post));
  }

  private isMobile() {
    return this.store.selectSnapshot(PlatformState.isMobile);
  }
}
