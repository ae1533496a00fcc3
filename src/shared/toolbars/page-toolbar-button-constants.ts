export const PageToolbarButtonConstants = {
  cancel: 'Cancel',
  create: 'Create',
  delete: 'Delete',
  deletePermanently: 'Delete Permanently',
  download: 'Download',
  duplicate: 'Duplicate',
  edit: 'Edit',
  fullscreen: 'Fullscreen',
  makePrivate: 'Make Private',
  print: 'Print',
  save: 'Save',
  showStatus: 'Show Status',
} as const;
export type PageToolbarButton = (typeof PageToolbarButtonConstants)[keyof typeof PageToolbarButtonConstants];
