export class AppConfiguration {
  allowSelfRegister!: boolean;
  supportTicketSubmitUrl?: string;
  supportTicketStatusUrl?: string;
  supportKnowledgebaseUrl?: string;
  supportEmailAddress?: string;

  constructor(record?: Partial<AppConfiguration>) {
    Object.assign(this, record);
  }
}
