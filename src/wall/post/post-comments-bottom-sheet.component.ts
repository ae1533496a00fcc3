import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { MatBottomSheet } from '@angular/material/bottom-sheet';
import type { DashboardPostItem } from '../data/dashboard-post-item';

export interface PostCommentsSheetData {
  selectedPost: DashboardPostItem;
}

/** A post with its comments, on phones. */
@Component({ selector: 'post-comments-bottom-sheet', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class PostCommentsBottomSheetComponent {
  static open(sheets: MatBottomSheet, selectedPost: DashboardPostItem) {
    return sheets.open<PostCommentsBottomSheetComponent, PostCommentsSheetData>(PostCommentsBottomSheetComponent, {
      data: { selectedPost },
      panelClass: 'zel-bottom-sheet',
    });
  }
}
