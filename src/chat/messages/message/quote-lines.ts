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

/** The labels that a quote draws. It is JSON written by its sender's client, and may hold anything. */
export function quoteLines({ attachments }: QuotedMessage): (QuotedAttachment & Look)[] {
  if (!Array.isArray(attachments)) return [];
  return attachments
    .filter(label => looks.has(label?.type))
    .map(({ type, text, passed, total }) => ({
      type,
      text,
      passed: Number(passed) || 0,
      total: Number(total) || 0,
      ...looks.get(type),
    }));
}

function framed(key: string): Look {
  return { key, isFramed: true };
}

function warning(key: string): Look {
  return { ...framed(key), isWarning: true };
}
