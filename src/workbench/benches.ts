import type { Type } from '@angular/core';

/** A demo page of the workbench. */
export interface Bench {
  /** The name of the demo page in the URL, for example #/workbench/counter. */
  name: string;
  load: () => Promise<Type<unknown>>;
  /** Whether to sign in as `coach` and load this user's data before the demo page opens. */
  needsSession?: boolean;
}

/** The demo pages. Most of them show a widget in all its states. */
export const benches: Bench[] = [
  { name: 'assign', load: () => import('./benches/assign.bench').then(m => m.AssignBench) },
  { name: 'avatar', load: () => import('./benches/avatar.bench').then(m => m.AvatarBench) },
  { name: 'board-table', load: () => import('./benches/board-table.bench').then(m => m.BoardTableBench) },
  {
    name: 'calendar-grids',
    load: () => import('./benches/calendar/calendar-grids.bench').then(m => m.CalendarGridsBench),
    needsSession: true,
  },
  {
    name: 'calendar-navigation',
    load: () => import('./benches/calendar/calendar-navigation.bench').then(m => m.CalendarNavigationBench),
    needsSession: true,
  },
  {
    name: 'calendar-page',
    load: () => import('./benches/calendar/calendar-page.bench').then(m => m.CalendarPageBench),
    needsSession: true,
  },
  { name: 'chat-data', load: () => import('./benches/chat-data/chat-data.bench').then(m => m.ChatDataBench) },
  { name: 'choice-fields', load: () => import('./benches/choice-fields.bench').then(m => m.ChoiceFieldsBench) },
  { name: 'contact-card', load: () => import('./benches/contact-card.bench').then(m => m.ContactCardBench) },
  { name: 'counter', load: () => import('./benches/counter.bench').then(m => m.CounterBench) },
  { name: 'data-table', load: () => import('./benches/data-table.bench').then(m => m.DataTableBench) },
  { name: 'date-fields', load: () => import('./benches/date-fields.bench').then(m => m.DateFieldsBench) },
  { name: 'dialogs', load: () => import('./benches/dialogs.bench').then(m => m.DialogsBench) },
  { name: 'editor', load: () => import('./benches/editor.bench').then(m => m.EditorBench) },
  { name: 'empty-states', load: () => import('./benches/empty-states.bench').then(m => m.EmptyStatesBench) },
  {
    name: 'entry-picker',
    load: () => import('./benches/entry-picker.bench').then(m => m.EntryPickerBench),
    needsSession: true,
  },
  {
    name: 'event-details',
    load: () => import('./benches/calendar/event-details.bench').then(m => m.EventDetailsBench),
    needsSession: true,
  },
  {
    name: 'event-editor',
    load: () => import('./benches/calendar/event-editor.bench').then(m => m.EventEditorBench),
    needsSession: true,
  },
  {
    name: 'event-editor-pieces',
    load: () => import('./benches/calendar/event-editor-pieces.bench').then(m => m.EventEditorPiecesBench),
    needsSession: true,
  },
  { name: 'file-icons', load: () => import('./benches/file-icons.bench').then(m => m.FileIconsBench) },
  { name: 'file-preview', load: () => import('./benches/file-preview.bench').then(m => m.FilePreviewBench) },
  { name: 'file-tiles', load: () => import('./benches/file-tiles.bench').then(m => m.FileTilesBench) },
  { name: 'file-transfer', load: () => import('./benches/file-transfer.bench').then(m => m.FileTransferBench) },
  { name: 'filters', load: () => import('./benches/filters.bench').then(m => m.FiltersBench) },
  { name: 'folder-widgets', load: () => import('./benches/folder-widgets.bench').then(m => m.FolderWidgetsBench) },
  { name: 'image-field', load: () => import('./benches/image-field.bench').then(m => m.ImageFieldBench) },
  { name: 'images', load: () => import('./benches/images.bench').then(m => m.ImagesBench) },
  { name: 'input-field', load: () => import('./benches/input-field.bench').then(m => m.InputFieldBench) },
  {
    name: 'key-events',
    load: () => import('./benches/calendar/key-events.bench').then(m => m.KeyEventsBench),
    needsSession: true,
  },
  { name: 'library-views', load: () => import('./benches/library-views.bench').then(m => m.LibraryViewsBench) },
  { name: 'media-viewer', load: () => import('./benches/media-viewer.bench').then(m => m.MediaViewerBench) },
  { name: 'multi-select', load: () => import('./benches/multi-select.bench').then(m => m.MultiSelectBench) },
  { name: 'offline-store', load: () => import('./benches/offline-store.bench').then(m => m.OfflineStoreBench) },
  { name: 'page-form', load: () => import('./benches/page-form.bench').then(m => m.PageFormBench) },
  { name: 'page-toolbar', load: () => import('./benches/page-toolbar.bench').then(m => m.PageToolbarBench) },
  {
    name: 'plain-history',
    load: () => import('./benches/histories/plain-history.bench').then(m => m.PlainHistoryBench),
    needsSession: true,
  },
  {
    name: 'post-comments',
    load: () => import('./benches/histories/post-comments.bench').then(m => m.PostCommentsBench),
    needsSession: true,
  },
  {
    name: 'quiz-drawing',
    load: () => import('./benches/quiz-drawing.bench').then(m => m.QuizDrawingBench),
    needsSession: true,
  },
  {
    name: 'post-editor',
    load: () => import('./benches/post-editor.bench').then(m => m.PostEditorBench),
    needsSession: true,
  },
  {
    name: 'post-text',
    load: () => import('./benches/post-text.bench').then(m => m.PostTextBench),
    needsSession: true,
  },
  { name: 'resized', load: () => import('./benches/resized.bench').then(m => m.ResizedBench) },
  {
    name: 'slide-import',
    load: () => import('./benches/slide-import.bench').then(m => m.SlideImportBench),
    needsSession: true,
  },
  { name: 'tile-item', load: () => import('./benches/tile-item.bench').then(m => m.TileItemBench) },
  { name: 'tiles', load: () => import('./benches/tiles.bench').then(m => m.TilesBench) },
  { name: 'toolbars', load: () => import('./benches/toolbars.bench').then(m => m.ToolbarsBench) },
  {
    name: 'unsaved-work',
    load: () => import('./benches/unsaved-work.bench').then(m => m.UnsavedWorkBench),
    needsSession: true,
  },
  { name: 'video-links', load: () => import('./benches/video-links.bench').then(m => m.VideoLinksBench) },
  { name: 'virtual-rows', load: () => import('./benches/virtual-rows.bench').then(m => m.VirtualRowsBench) },
  { name: 'virtual-table', load: () => import('./benches/virtual-table.bench').then(m => m.VirtualTableBench) },
  { name: 'voice', load: () => import('./benches/voice.bench').then(m => m.VoiceBench) },
];
