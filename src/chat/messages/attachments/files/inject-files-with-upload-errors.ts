import { type Signal, computed, effect, linkedSignal } from '@angular/core';
import { SendStatus } from '~/core/enums/chat';
import { Attachment } from '~/core/models/attachment';
import type { ChatMessage } from '~/core/models/chat-message';
import { serverNow } from '~/core/server-clock';

const baseDelayMs = 10_000;
/** Bytes per millisecond on a slow connection. */
const slowBytesPerMs = 100;

/** Returns a signal with the files of a message. Files that take too long to upload are marked as failed. */
export function injectFilesWithUploadErrors(message: Signal<ChatMessage>) {
  const hasTimedOut = linkedSignal(() => getTimeUntilUploadTimeout(message()) === 0);
  effect(onCleanup => {
    const time = getTimeUntilUploadTimeout(message());
    if (!time) return;
    const timer = setTimeout(() => hasTimedOut.set(true), time);
    onCleanup(() => clearTimeout(timer));
  });
  return computed(() => {
    const files = message().attachments ?? [];
    if (message().isSendFailed) return files.map(markFileAsFailed);
    return hasTimedOut() ? files.map(file => (file.content ? file : markFileAsFailed(file))) : files;
  });
}

/**
 * Returns the milliseconds until the upload of the files counts as failed. Returns undefined before the message is
 * sent, and when all files are uploaded.
 */
function getTimeUntilUploadTimeout({ id, attachments, createTime }: ChatMessage) {
  if (!id || !attachments?.some(({ content }) => !content)) return undefined;
  const totalSize = attachments.reduce((sum, { size }) => sum + (size ?? 0), 0);
  const maxUploadTime = baseDelayMs + totalSize / slowBytesPerMs;
  const remainingTime = Math.max(0, createTime * 1000 + maxUploadTime - serverNow());
  // If the sender's clock is fast, the message seems to be from the future, and the remaining time would be too long.
  return Math.min(maxUploadTime, remainingTime);
}

function markFileAsFailed(file: Attachment) {
  return new Attachment({ ...file, status: SendStatus.Error });
}
