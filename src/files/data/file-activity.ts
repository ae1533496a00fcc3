import type { FileActivityType } from './files.enums';

/** One line of an entry's history. */
export interface FileActivity {
  personId: number;
  personName: string;
  personPhoto?: string;
  isCurrentUser: boolean;
  actionType: FileActivityType;
  /** Unix seconds. */
  changeDate: number;
}
