import { Injectable, inject } from '@angular/core';
import { Actions, Store, ofActionCompleted } from '@ngxs/store';
import { EMPTY, type Observable, filter, forkJoin, switchMap, take, tap } from 'rxjs';
import { changeConversation, findConversation } from './conversation-list';
import { assigneeWithout } from './conversation-members';
import type { ConversationsContext } from './conversations-state.model';
import { ChatApiService } from '../chat-api.service';
import { UpdateConversationAssignee } from '../chat-conversations.actions';
import { LoadAllGroups } from '../chat-groups.actions';
import { GroupsState } from '../contacts/groups.state';
import { ConversationApiService } from '../conversation-api.service';
import { Failures } from '~/core/api/failures';
import { PendingSaves } from '~/core/api/pending-saves';
import { RecordRequests } from '~/core/api/record-requests';
import type { Conversation } from '~/core/models/conversation';
import { ProgramChat } from '~/core/models/program-chat';
import { whenEnded } from '~/core/store/when-ended';
import { HubUpdateConversation } from '~/hub/hub.actions';
import { withAssignmentChanges } from '~/shared/assign/assignment-changes';

type Flag = 'isHide' | 'isMute' | 'isPinned';

/** What a person does to a conversation. A refusal is told, and takes back what was shown ahead of it. */
@Injectable({ providedIn: 'root' })
export class ConversationCommands {
  private readonly api = inject(ConversationApiService);
  private readonly chatApi = inject(ChatApiService);
  private readonly store = inject(Store);
  private readonly actions$ = inject(Actions);
  private readonly failures = inject(Failures);
  private readonly saves = inject(PendingSaves);
  private readonly assignments = new RecordRequests();

  /** The flags whose requests are under way, by conversation and name. */
  private readonly unsettled = new Map<string, { onServer: boolean; requests: number }>();

  show(context: ConversationsContext, id: number) {
    const held = findConversation(context.getState(), id);
    if (held?.isHide === false) return;
    const freshRecord = this.actions$.pipe(
      ofActionCompleted(HubUpdateConversation),
      filter(({ action }) => action.payload.id === id),
      take(1),
    );
    const request = this.api.showChat(id).pipe(this.failures.say('CHAT.FAILURES.SHOW'));
    return forkJoin([freshRecord, held ? this.setAhead(context, held, 'isHide', false, request) : request]);
  }

  hide(context: ConversationsContext, id: number) {
    const held = findConversation(context.getState(), id);
    if (!held) return;
    const request = this.api.hideChat(id).pipe(this.failures.say('CHAT.FAILURES.HIDE'));
    return this.setAhead(context, held, 'isHide', true, request);
  }

  toggleMute(context: ConversationsContext, id: number) {
    const held = findConversation(context.getState(), id);
    if (!held) return;
    const request = held.isMute
      ? this.api.unmuteChat(id).pipe(this.failures.say('CHAT.FAILURES.UNMUTE'))
      : this.api.muteChat(id).pipe(this.failures.say('CHAT.FAILURES.MUTE'));
    return this.setAhead(context, held, 'isMute', !held.isMute, request);
  }

  togglePin(context: ConversationsContext, id: number) {
    const held = findConversation(context.getState(), id);
    if (!held) return;
    const request = held.isPinned
      ? this.api.unpinChat(id).pipe(this.failures.say('CHAT.FAILURES.UNPIN'))
      : this.api.pinChat(id).pipe(this.failures.say('CHAT.FAILURES.PIN'));
    return this.setAhead(context, held, 'isPinned', !held.isPinned, request);
  }

  rename(chat: ProgramChat) {
    return this.api.updateChatTitle(chat).pipe(this.failures.say('CHAT.FAILURES.RENAME'));
  }

  leave(id: number) {
    return this.api.leaveChat(id).pipe(this.failures.say('CHAT.FAILURES.LEAVE'));
  }

  reload(id: number) {
    return this.api.reloadChat(id);
  }

  /** The members are read anew, since the hub may have been silent. */
  assign({ getState, patchState }: ConversationsContext, { id, assignee }: ProgramChat) {
    const held = findConversation(getState(), id);
    const save = () => {
      patchState({ isAssignmentLoading: true });
      return this.chatApi.loadConversations().pipe(
        switchMap(all => {
          const { personIds, groupIds } = (all?.find(conversation => conversation.id === id) ?? held)!;
          const members = withAssignmentChanges({ personIds, groupIds }, held ?? null, assignee!);
          return this.api.updateChatAssignee(new ProgramChat({ id, assignee: members }));
        }),
        whenEnded(() => patchState({ isAssignmentLoading: false })),
      );
    };
    return this.assignments.save(id, save).pipe(this.failures.say('CHAT.FAILURES.MEMBERS'));
  }

  removeMember({ getState, dispatch }: ConversationsContext, personId: number) {
    const id = getState().currentId;
    if (!id) return;
    return this.saves.count(dispatch(new LoadAllGroups())).pipe(
      this.failures.say('CHAT.FAILURES.MEMBERS'),
      switchMap(() => {
        const conversation = findConversation(getState(), id);
        if (!conversation) return EMPTY;
        const assignee = assigneeWithout(personId, conversation, this.store.selectSnapshot(GroupsState.allGroups));
        return dispatch(new UpdateConversationAssignee(new ProgramChat({ id, assignee })));
      }),
    );
  }

  /** After two quick presses, the value to go back to is the server's, not the one that the first press showed. */
  private setAhead(
    { setState }: ConversationsContext,
    held: Conversation,
    flag: Flag,
    value: boolean,
    request: Observable<unknown>,
  ) {
    const key = `${held.id}/${flag}`;
    const change = this.unsettled.get(key) ?? { onServer: held[flag] ?? !value, requests: 0 };
    change.requests += 1;
    this.unsettled.set(key, change);
    setState(changeConversation(held.id, { [flag]: value }));
    return request.pipe(
      tap({
        next: () => (change.onServer = value),
        error: () => setState(changeConversation(held.id, { [flag]: change.onServer })),
      }),
      whenEnded(() => {
        change.requests -= 1;
        if (!change.requests) this.unsettled.delete(key);
      }),
    );
  }
}
