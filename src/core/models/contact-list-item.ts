/** A person or a group in the list from which members are chosen. */
export class ContactListItem {
  id!: number;
  uuid!: string;
  title!: string;
  firstLetter!: string;
  programIds?: number[];
  isGroup!: boolean;

  firstName?: string;
  lastName?: string;
  initials?: string;
  photo?: string;

  groupId?: number;
  personIds?: number[];
  /** How many people the group has. */
  members?: number;

  /** The record it was built from. */
  readonly fields?: Partial<ContactListItem>;

  constructor(record?: Partial<ContactListItem>) {
    Object.assign(this, record);
    this.fields = record;
  }
}
