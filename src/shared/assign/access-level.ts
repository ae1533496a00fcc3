import { FileAccessLevel } from '~/core/enums/access';

/** Access level of a shared item. Users can choose only `View` or `Delete`, which includes the right to edit. */
export const AccessLevel = FileAccessLevel;
export type AccessLevel = FileAccessLevel;
