import { FileAccessLevel } from '~/core/enums/access';

/** Access level of a shared item. Users can choose `View` or `Delete`. With `Delete`, people can also edit the item. */
export const AccessLevel = FileAccessLevel;
export type AccessLevel = FileAccessLevel;
