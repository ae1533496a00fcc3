import { AttachmentIconType as Kind } from '~/core/enums/attachment-icon-type';
import type { QuotedAttachment, QuotedMessage } from '~/core/models/quoted-message';

interface Look {
  /** Stands in place of the label's own text. */
  key?: string;
  isFramed?: boolean;
  isWarning?: boolean;
}

const files = [
  Kind.Audio,
  Kind.Doc,
  Kind.Excel,
  Kind.Image,
  Kind.Pdf,
  Kind.Video,
  Kind.Word,
  Kind.Pptx,
  Kind.Txt,
  Kind.Vsdx,
  Kind.Giphy,
  Kind.Code,
];

const looks = new Map<string, Look>([
  ...files.map((kind): [string, Look] => [kind, {}]),
  [Kind.LocationMy, { isFramed: true }],
  [Kind.LocationRequested, framed('CHAT.CHATS.LOCATION_REQUESTED')],
  [Kind.LocationRequestDenied, warning('CHAT.CHATS.LOCATION_REQUEST_DENIED')],
  [Kind.LocationShare, warning('CHAT.CHATS.SHARE_LOCATION_WITH_ME')],
  [Kind.LocationShared, framed('CHAT.CHATS.LOCATION_SHARED')],
  [Kind.LocationDenied, warning('CHAT.CHATS.LOCATION_DENIED')],
  [Kind.ConfirmationConfirm, warning('CHAT.CHATS.PLEASE_CONFIRM')],
  [Kind.ConfirmationConfirmed, framed('CHAT.CHATS.CONFIRMED')],
  [Kind.ConfirmationSent, framed('CHAT.CHATS.CONFIRMATION_SENT')],
]);

const labelsAtMost = 3;

/** What a quote draws. It is JSON written by its sender's client, and may hold anything. */
export function quoteContent({ senderName, body, attachments, isManyAttachments, createTime }: QuotedMessage) {
  return {
    senderName: textOf(senderName),
    body: textOf(body),
    lines: Array.isArray(attachments) ? linesOf(attachments) : [],
    isManyAttachments,
    createTime: numberOf(createTime) || null,
  };
}

function linesOf(labels: QuotedAttachment[]): (QuotedAttachment & Look)[] {
  return labels
    .slice(0, labelsAtMost)
    .filter(label => looks.has(label?.type))
    .map(({ type, text, passed, total }) => ({
      type,
      text: textOf(text),
      passed: numberOf(passed),
      total: numberOf(total),
      ...looks.get(type),
    }));
}

function textOf(value: unknown) {
  return typeof value === 'string' ? value : '';
}

function numberOf(value: unknown) {
  return typeof value === 'number' ? value : 0;
}

function framed(key: string): Look {
  return { key, isFramed: true };
}

function warning(key: string): Look {
  return { ...framed(key), isWarning: true };
}
