export const codeLanguages = [
  { value: 'bash', name: 'Bash' },
  { value: 'csharp', name: 'C# ' },
  { value: 'css', name: 'CSS' },
  { value: 'diff', name: 'Diff' },
  { value: 'html', name: 'HTML' },
  { value: 'java', name: 'Java' },
  { value: 'javascript', name: 'JavaScript' },
  { value: 'json', name: 'JSON' },
  { value: 'markdown', name: 'Markdown' },
  { value: 'scss', name: 'Sass (Scss)' },
  { value: 'sql', name: 'SQL' },
  { value: 'typescript', name: 'TypeScript' },
];
