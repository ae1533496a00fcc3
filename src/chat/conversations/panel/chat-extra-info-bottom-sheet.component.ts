import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  ViewEncapsulation,
  afterNextRender,
  inject,
  output,
} from '@angular/core';
import { MAT_BOTTOM_SHEET_DATA, type MatBottomSheet } from '@angular/material/bottom-sheet';
import { TranslateService } from '@ngx-translate/core';
import { ChatExtraInfoComponent } from './chat-extra-info.component';
import type { Contact } from '~/core/models/contact';

export interface ExtraInfoData {
  isChatPrivate: boolean;
  systemMessageUsers: Contact[];
  systemMessageSidenavTitle: string;
}

/** The information panel on a phone. */
@Component({
  selector: 'chat-extra-info-bottom-sheet',
  imports: [ChatExtraInfoComponent],
  template: `
    <chat-extra-info
      [isChatPrivate]="data.isChatPrivate"
      [systemMessageUsers]="data.systemMessageUsers"
      [systemMessageSidenavTitle]="data.systemMessageSidenavTitle"
      (closeSideNav)="closeSideNav.emit()"
      (editMembers)="closeSideNav.emit()"
    />
  `,
  styles: `
    .mat-bottom-sheet-container:has(> chat-extra-info-bottom-sheet) {
      width: 100vw;
      max-width: none;
      height: calc(100dvh - 56px);
      max-height: none;
      padding: 0;
      overflow: hidden;
      font: inherit;
    }

    chat-extra-info-bottom-sheet {
      --card-close-inset: 18px auto auto 15px;

      display: block;
      height: 100%;
    }
  `,
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatExtraInfoBottomSheetComponent {
  protected readonly data = inject<ExtraInfoData>(MAT_BOTTOM_SHEET_DATA);

  readonly closeSideNav = output();

  static open(sheets: MatBottomSheet, data: ExtraInfoData) {
    return sheets.open(ChatExtraInfoBottomSheetComponent, {
      data,
      panelClass: 'zel-bottom-sheet',
      autoFocus: 'chat-extra-info',
    });
  }

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const name = inject(TranslateService).instant('CHAT.SHARED.INFORMATION');
    afterNextRender(() => element.closest('[role=dialog]')?.setAttribute('aria-label', name));
  }
}
