export interface CodeSnippet {
  uid?: string;
  /** Uuid of the draft that it was attached to. */
  muid?: string;
  language: string;
  title: string;
  /** The lines to mark: "1, 4-6". */
  lineHighlight?: string;
  content: string;
}
