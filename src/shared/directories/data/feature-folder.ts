import { Directory } from './directory';
import { FileEntryOptions } from '~/core/models/file-entry-options';

/** A folder as a board shows it. */
export class FeatureFolder extends Directory {
  /** Something inside has news. */
  readonly showBadge: boolean;
  readonly options: FileEntryOptions;

  constructor(record?: Partial<FeatureFolder>) {
    super(record);
    this.showBadge = record?.showBadge ?? false;
    this.options = FileEntryOptions.allowing('rename', 'delete', 'move');
  }
}
