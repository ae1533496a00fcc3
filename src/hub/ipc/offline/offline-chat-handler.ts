import { type OfflineDatabase, type RecordStore, deleteRecords, putRecords } from './offline-database';
import { ChatHubMethods } from '~/hub/hub-methods';

const chatCalls = new Set<string>(Object.values(ChatHubMethods));

/** Where the records of a call are kept. */
const storeOfCall: Record<string, RecordStore | undefined> = {
  [ChatHubMethods.addMessage]: 'messages',
  [ChatHubMethods.updateMessage]: 'messages',
  [ChatHubMethods.addOrUpdateContacts]: 'contacts',
  [ChatHubMethods.addChatGroups]: 'groups',
  [ChatHubMethods.updateChatGroups]: 'groups',
  [ChatHubMethods.addOrUpdateProgram]: 'programInfoLists',
  [ChatHubMethods.updateConversation]: 'chats',
};

export function isChatCall(method: string) {
  return chatCalls.has(method);
}

/** Follows the chat's calls; the server sends one record or a list. */
export async function handleChatCall(database: OfflineDatabase, method: string, args: any) {
  const items: any[] = [args ?? []].flat();
  const store = storeOfCall[method];
  if (store) await putRecords(database, store, items);
  if (method === ChatHubMethods.removeChatGroups) await deleteRecords(database, 'groups', items);
}
