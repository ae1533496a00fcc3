/** What the main area of the chat page shows. */
export enum ChatLayoutView {
  Conversation = 0,
  SavedMessages = 1,
  Attachments = 2,
  ScheduledMessages = 3,
}

/** What the page of saved messages shows on a phone. */
export enum SavedMessageMobileView {
  None = 0,
  Messages = 1,
  Profile = 2,
}

/** What the chat page's side panel shows. */
export enum ChatSidenavContent {
  ReadConfirmationResult = 1,
  Members = 2,
  Profile = 3,
  RequiredActions = 4,
  SystemMessageUsers = 5,
  GroupMembers = 6,
  ReadMessageContacts = 7,
}

/** What a person does with the notice of a call, a meeting or a message. */
export enum IncomingToastAction {
  decline = 0,
  answer = 1,
  reply = 2,
  close = 3,
}
