export interface CodeSnippet {
  uid?: string;
  language: string;
  title: string;
  content: string;
}
