import type { AccessFlag } from '~/core/enums/access';

export class AccessFlagHelper {
  /** True when the flags hold every bit of the level. */
  static can(flags: number, level: AccessFlag | number) {
    return (flags & level) === level;
  }
}
