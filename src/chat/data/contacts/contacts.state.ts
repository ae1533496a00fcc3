import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext, Store } from '@ngxs/store';
import { tap } from 'rxjs';
import { otherReaders } from './message-readers';
import { ChatApiService } from '../chat-api.service';
import * as ChatContactsActions from '../chat-contacts.actions';
import { OpenGroupMembersPanel } from '../chat-conversations.actions';
import { CloseSidenav } from '../chat-layout.actions';
import { ContactHelper } from '../rules/contact.helper';
import type { Contact } from '~/core/models/contact';
import type { ContactListItem } from '~/core/models/contact-list-item';
import type { ReadMessageContacts } from '~/core/models/read-message-contacts';
import { CurrentUserState } from '~/core/session/current-user.state';
import { putLast } from '~/core/store/list-operators';
import { HubAddOrUpdateContacts, HubRemoveChatGroups, HubSynchronization } from '~/hub/hub.actions';

export interface ContactsStateModel {
  /** The people of all the person's teams, by name. */
  all: Contact[];
  /** The same people, as rows of the pickers. */
  contacts: ContactListItem[];
  /** Of the message that was last asked about. */
  readMesssageContacts: ReadMessageContacts | null;
  selectedContact: ContactListItem | null;
  isLoaded: boolean;
}

type Context = StateContext<ContactsStateModel>;

@State<ContactsStateModel>({
  name: 'contactsState',
  defaults: { all: [], contacts: [], readMesssageContacts: null, selectedContact: null, isLoaded: false },
})
@Injectable()
export class ContactsState {
  private readonly api = inject(ChatApiService);
  private readonly store = inject(Store);

  @Selector()
  static all({ all }: ContactsStateModel) {
    return all;
  }

  @Selector()
  static contacts({ contacts }: ContactsStateModel) {
    return contacts;
  }

  @Selector()
  static readMesssageContacts({ readMesssageContacts }: ContactsStateModel) {
    return readMesssageContacts;
  }

  @Selector()
  static selectedContact({ selectedContact }: ContactsStateModel) {
    return selectedContact;
  }

  @Selector()
  static isLoaded({ isLoaded }: ContactsStateModel) {
    return isLoaded;
  }

  @Action(ChatContactsActions.LoadAllContacts)
  load(context: Context) {
    return context.getState().all.length ? undefined : this.reload(context);
  }

  @Action(ChatContactsActions.ReloadAllContacts)
  reload({ patchState }: Context) {
    return this.api.loadContacts().pipe(
      tap(reply => {
        const all = ContactHelper.processContacts(reply);
        patchState({ all, contacts: ContactHelper.mapToContacts(all), isLoaded: true });
      }),
    );
  }

  @Action(HubAddOrUpdateContacts)
  addOrUpdate(context: Context, { payload }: HubAddOrUpdateContacts) {
    if (payload.length) this.replace(context, payload);
  }

  /** `contacts` names all who have changed, `persons` holds those who stay. */
  @Action(HubSynchronization)
  synchronize(context: Context, { payload: { contacts, persons } }: HubSynchronization) {
    if (!contacts?.length) return;
    const changedIds = new Set(contacts.map(({ id }) => id));
    const staying = ContactHelper.filterContacts(persons).filter(({ id }) => changedIds.has(id));
    this.replace(context, staying, [...changedIds]);
  }

  @Action(ChatContactsActions.OpenContact)
  open({ patchState, dispatch }: Context, { contact }: ChatContactsActions.OpenContact) {
    patchState({ selectedContact: contact ?? null });
    if (!contact) return;
    return dispatch(contact.isGroup ? new OpenGroupMembersPanel() : new ChatContactsActions.OpenProfilePanel());
  }

  @Action(CloseSidenav)
  deselect({ patchState }: Context) {
    patchState({ selectedContact: null });
  }

  @Action(HubRemoveChatGroups)
  deselectRemovedGroup(context: Context, { groupIds }: HubRemoveChatGroups) {
    const { selectedContact } = context.getState();
    if (selectedContact?.isGroup && groupIds.includes(selectedContact.id)) this.deselect(context);
  }

  @Action(ChatContactsActions.LoadReadMesssageContactIds, { cancelUncompleted: true })
  loadReaders({ patchState }: Context, { messageId, senderId }: ChatContactsActions.LoadReadMesssageContactIds) {
    const userId = this.store.selectSnapshot(CurrentUserState.userId);
    patchState({ readMesssageContacts: null });
    return this.api
      .getReadMesssageContacts(messageId)
      .pipe(tap(reply => patchState({ readMesssageContacts: otherReaders(reply, senderId, userId) })));
  }

  private replace({ getState, patchState }: Context, received: Contact[], removedIds: number[] = []) {
    const { all, contacts, isLoaded } = getState();
    if (!isLoaded) return;
    patchState({
      all: ContactHelper.sortContacts(putLast(received, removedIds)(all)),
      contacts: putLast(ContactHelper.mapToContacts(received), removedIds)(contacts),
    });
  }
}
