import type { ContactListItem } from '~/core/models/contact-list-item';

export class LoadAllContacts {
  static readonly type = '[Chat Contacts] Load all contacts';
}

export class ReloadAllContacts {
  static readonly type = '[Chat Contacts] Reload all contacts';
}

export class OpenContact {
  static readonly type = '[Chat Contacts] Open Contact';
  constructor(readonly contact: ContactListItem | null) {}
}

export class OpenProfilePanel {
  static readonly type = '[Chat Contacts] Open Profile Panel';
}

export class LoadReadMesssageContactIds {
  static readonly type = '[Chat Contacts] Load Read Messsage ContactIds';
  constructor(
    readonly messageId: number,
    readonly senderId: number,
  ) {}
}
