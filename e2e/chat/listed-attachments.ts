import type { Member } from './member';

/** Opens the conversation and its list of attachments, and answers with their names. */
export async function openAttachments(member: Member, conversationId: number) {
  await member.open(conversationId);
  await member.dispatch('SetConversationAttachments');
  await member.dispatch('LazyLoadConversationAttachments', false);
  return (await member.select('attachments')).map(({ name }) => name);
}

export async function expectListed(member: Member, conversationId: number, names: string[]) {
  await member.sees('attachments', listed => listed.map(({ name }) => name)).toEqual(names);
  await member.sees('attachmentCounts').toContainEqual({ conversationId, count: names.length });
}
