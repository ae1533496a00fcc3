import type { AttachedFile } from '~/core/models/attached-file';
import type { CodeSnippet } from '~/core/models/code-snippet';

/** What the composer shows as attached. */
export interface NotSentMessageAttachments {
  files: AttachedFile[];
  codes: CodeSnippet[];
}
