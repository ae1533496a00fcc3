import type { Member } from './member';

/** Opens the conversation and its list of attachments, sorted by name, and answers with the names. */
export async function openAttachments(member: Member, conversationId: number) {
  await member.open(conversationId);
  await member.dispatch('SetConversationAttachments');
  const byName = { conversationId, sort: 'name', direction: 'asc', fileEntryTypes: [], limit: 50 };
  await member.dispatch('UpdateFilterConversationSearchAttachments', byName as never);
  return (await member.select('attachments')).map(({ name }) => name);
}

export async function expectListed(member: Member, conversationId: number, names: string[]) {
  await member.sees('attachments', listed => listed.map(({ name }) => name)).toEqual(names.toSorted());
  await member.sees('attachmentCounts').toContainEqual({ conversationId, count: names.length });
}
