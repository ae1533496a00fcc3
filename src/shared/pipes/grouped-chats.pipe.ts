import { Pipe, type PipeTransform } from '@angular/core';

interface ChatEntry {
  id: number;
  isGroupHeader?: boolean;
  expanded?: boolean;
}

/** Leaves out the headers of empty groups, and the conversations of collapsed groups. */
@Pipe({ name: 'groupedChats' })
export class GroupedChatsPipe implements PipeTransform {
  transform<T extends ChatEntry>(entries: T[] | null | undefined): T[] {
    let isExpanded = false;
    return (entries ?? []).filter((entry, index, all) => {
      if (!entry.isGroupHeader) return isExpanded;
      const next = all[index + 1];
      if (!next || next.isGroupHeader) return false;
      isExpanded = !!entry.expanded;
      return true;
    });
  }
}
