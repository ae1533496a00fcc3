import { MessageHelper } from '~/chat/data/rules/message.helper';
import { ChatMessage } from '~/core/models/chat-message';

/** What a person has done in the inline editor. */
export interface Edits {
  /** As the field holds it. */
  html: string;
  isQuotedMessageRemoved: boolean;
  /** Of files and snippets. */
  removedIds: readonly string[];
}

/** Nothing when neither a file nor a snippet is left. */
export function keptAttachments({ attachments, codes }: ChatMessage, removedIds: readonly string[]) {
  const kept = {
    files: (attachments ?? []).filter(({ uuid }) => !removedIds.includes(uuid)),
    codes: (codes ?? []).filter(({ uid }) => !removedIds.includes(uid ?? '')),
  };
  return kept.files.length || kept.codes.length ? kept : null;
}

/** The message to save; nothing when nothing has changed. */
export function editedMessage(message: ChatMessage, { html, isQuotedMessageRemoved, removedIds }: Edits) {
  if (html === (message.body ?? '') && !isQuotedMessageRemoved && !removedIds.length) return null;
  const { files = [], codes = [] } = keptAttachments(message, removedIds) ?? {};
  return new ChatMessage({
    ...message,
    attachments: files,
    codes,
    body: MessageHelper.prepareMessageBody(html),
    processedBody: MessageHelper.prepareCodePart(codes),
    ...(isQuotedMessageRemoved && { quotedMessage: null, parsedQuotedMessage: null }),
    constructed: true,
  });
}
