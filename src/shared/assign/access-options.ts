import { AccessLevel } from './access-level';

/** What a share can allow. */
export const accessOptions = [
  { level: AccessLevel.View, icon: 'visibility', text: 'LIBRARY.SHARE.VISIBILITY' },
  { level: AccessLevel.Delete, icon: 'edit', text: 'LIBRARY.SHARE.EDIT' },
];
