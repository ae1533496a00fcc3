import dayjs from '~/core/helpers/dayjs';
import type { Conversation } from '~/core/models/conversation';

const mostRows = 8;
const recentDays = 14;

/** Those in which something was written lately, newest first, pinned or not. */
export function nearestConversations(rows: Conversation[]) {
  const since = dayjs().subtract(recentDays, 'day');
  return rows
    .filter(({ isGroupHeader, lastMessageDate }) => !isGroupHeader && lastMessageDate?.isAfter(since))
    .sort((a, b) => b.lastTimeStampUtc! - a.lastTimeStampUtc!)
    .slice(0, mostRows);
}
