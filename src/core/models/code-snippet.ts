export interface CodeSnippet {
  uid?: string;
  /** Uuid of the draft that it was attached to. */
  muid?: string;
  language: string;
  title: string;
  content: string;
}
