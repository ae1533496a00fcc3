import { BaseEntity } from './base-entity';

/** A slide, or a library entry in a picker. */
export class FileItem extends BaseEntity {
  /** Unix seconds. */
  changeDate!: number;
  /** A slide's picture. */
  content?: string;

  constructor(record?: Partial<FileItem>) {
    super(record);
  }
}

export class SelectableFileItem extends FileItem {
  isSelected: boolean;

  constructor(record?: Partial<SelectableFileItem>) {
    super(record);
    this.isSelected = record?.isSelected ?? false;
  }
}
