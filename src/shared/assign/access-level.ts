import { FileAccessLevel } from '~/core/enums/access';

/**
 * Access level of a shared item. The bottom sheet for sharing offers only View and Delete. Delete includes the right to
 * edit.
 */
export const AccessLevel = FileAccessLevel;
export type AccessLevel = FileAccessLevel;
