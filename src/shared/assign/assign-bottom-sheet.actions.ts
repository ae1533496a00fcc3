import type { Assign } from '~/core/models/assign';
import type { LibraryFileSharing } from '~/core/models/library-file-sharing';

export class AssignBottomSheetDismissed {
  static readonly type = '[ZelAssignBottomSheet] Dismissed';

  /** Without a result the sheet was left without saving. */
  constructor(readonly result: Assign | LibraryFileSharing | null) {}
}
