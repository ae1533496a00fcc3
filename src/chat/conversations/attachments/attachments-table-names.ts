import type { EntriesTableNames } from '~/files/grid/data/entries-table-names';

export const attachmentsTableNames: EntriesTableNames = {
  name: 'CHAT.CHATS.ATTACHMENTS.NAME',
  fileType: 'CHAT.CHATS.ATTACHMENTS.TYPE',
  fileSize: 'CHAT.CHATS.ATTACHMENTS.SIZE',
  updateTime: 'CHAT.CHATS.ATTACHMENTS.MODIFIED',
  actions: 'CHAT.CHATS.ATTACHMENTS.ACTIONS',
  menuLabels: {
    info: 'CHAT.CHATS.ATTACHMENTS.DETAILS',
    download: 'CHAT.CHATS.ATTACHMENTS.DOWNLOAD',
    copyToLibrary: 'CHAT.CHATS.ATTACHMENTS.COPY_TO_LIBRARY',
    redirectToMessage: 'CHAT.CHATS.ATTACHMENTS.REDIRECT_TO_MESSAGE',
  },
  checkAllId: 'chat-attachments-check-all',
  checkboxId: 'chat-attachments-list-item-select-checkbox',
  menuId: 'chat-attachments-tile-menu',
};
