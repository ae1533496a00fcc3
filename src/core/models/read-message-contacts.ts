export class ReadMessageContacts {
  readMessagePersonIds!: number[];
  personsCanReadMessageCount!: number;

  constructor(record?: Partial<ReadMessageContacts>) {
    Object.assign(this, record);
  }
}
