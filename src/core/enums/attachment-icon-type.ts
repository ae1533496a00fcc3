/**
 * Kinds of attachments that a quoted message shows by an icon and a label. The values for files must be those of
 * `MediaType`.
 */
export enum AttachmentIconType {
  Audio = 'AUDIO',
  Doc = 'DOC',
  Excel = 'EXCEL',
  Image = 'IMAGE',
  Pdf = 'PDF',
  Video = 'VIDEO',
  Word = 'WORD',
  Pptx = 'POWERPOINT',
  Txt = 'TEXT',
  Vsdx = 'DIAGRAM',
  Giphy = 'GIPHY',
  Code = 'CODE',
  LocationMy = 'LOCATION_MY',
  LocationRequested = 'LOCATION_REQUESTED',
  LocationRequestDenied = 'LOCATION_REQUEST_DENIED',
  LocationShare = 'LOCATION_SHARE',
  LocationShared = 'LOCATION_SHARED',
  LocationDenied = 'LOCATION_DENIED',
  ConfirmationConfirm = 'CONFIRMATION_CONFIRM',
  ConfirmationConfirmed = 'CONFIRMATION_CONFIRMED',
  ConfirmationSent = 'CONFIRMATION_SENT',
}
