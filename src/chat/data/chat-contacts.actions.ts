export class LoadAllContacts {
  static readonly type = '[Chat Contacts] Load all contacts';
}
