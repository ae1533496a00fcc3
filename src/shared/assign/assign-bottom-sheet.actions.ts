import type { Assign } from '~/core/models/assign';
import type { LibraryFileSharing } from '~/core/models/library-file-sharing';

export class AssignBottomSheetDismissed {
  static readonly type = '[ZelAssignBottomSheet] Dismissed';

  /** `result` is null if the bottom sheet was closed without saving. */
  constructor(readonly result: Assign | LibraryFileSharing | null) {}
}
