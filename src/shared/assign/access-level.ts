import { FileAccessLevel } from '~/core/enums/access';

/** What a share allows; the sheet gives View or Delete, and Delete includes editing. */
export const AccessLevel = FileAccessLevel;
export type AccessLevel = FileAccessLevel;
