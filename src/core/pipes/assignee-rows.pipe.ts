import { Pipe, type PipeTransform } from '@angular/core';
import { AssigneeRowKind } from '~/core/enums/people';

interface AssigneeRow {
  type: AssigneeRowKind;
  expanded?: boolean;
}

/** Removes the rows of groups and members whose heading is collapsed. */
@Pipe({ name: 'assigneeRows' })
export class AssigneeRowsPipe implements PipeTransform {
  transform<T extends AssigneeRow>(rows: T[] = []): T[] {
    let isExpanded = false;
    return rows.filter(({ type, expanded }) => {
      switch (type) {
        case AssigneeRowKind.GroupLabel:
        case AssigneeRowKind.MemberLabel:
          isExpanded = !!expanded;
          return true;
        case AssigneeRowKind.Groups:
        case AssigneeRowKind.Members:
          return isExpanded;
        default:
          return true;
      }
    });
  }
}
