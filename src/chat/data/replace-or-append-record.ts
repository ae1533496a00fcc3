/** Replaces the existing record of the same conversation. If there is none, appends the new record. */
export function replaceOrAppendRecord<T extends { conversationId: number }>(records: readonly T[], record: T) {
  const position = records.findIndex(({ conversationId }) => conversationId === record.conversationId);
  return position < 0 ? [...records, record] : records.with(position, record);
}
