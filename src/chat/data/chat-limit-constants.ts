/** In characters. */
export const ChatLimitConstants = {
  body: 2000,
  /** All code snippets of one message together. */
  attachments: 7000,
} as const;
