import { LightboxButtonType } from '~/files/data/files.enums';

export interface ToolbarButton {
  icon: string;
  /** In place of the icon while the pages are fitted to the width. */
  fittedIcon?: string;
  /** Key of its name. */
  label: string;
  id?: string;
  hasNoTooltip?: true;
  /** On phones the fingers do this. */
  isDesktopOnly?: true;
  /** The side of the row's middle on which it stands, wherever the list has it. */
  place?: 'before-middle' | 'after-middle';
}

/** A separator is the one item that is no button. */
export const toolbarButtons: Partial<Record<LightboxButtonType, ToolbarButton>> = {
  [LightboxButtonType.AddZoom]: {
    icon: 'zoom_in',
    label: 'LIGHT_BOX.BUTTONS.ZOOM_IN',
    id: 'media-zoom-in-btn',
    isDesktopOnly: true,
  },
  [LightboxButtonType.RemoveZoom]: {
    icon: 'zoom_out',
    label: 'LIGHT_BOX.BUTTONS.ZOOM_OUT',
    id: 'media-zoom-out-btn',
    isDesktopOnly: true,
  },
  [LightboxButtonType.FitScreen]: {
    icon: 'fit_screen',
    label: 'LIGHT_BOX.BUTTONS.FIT_SCREEN',
    id: 'media-fit-screen-btn',
    isDesktopOnly: true,
  },
  [LightboxButtonType.Fullscreen]: {
    icon: 'fullscreen',
    fittedIcon: 'fullscreen_exit',
    label: 'LIGHT_BOX.BUTTONS.FIT_WIDTH',
    id: 'media-fullscreen-btn',
    hasNoTooltip: true,
    isDesktopOnly: true,
  },
  [LightboxButtonType.RotateLeft]: {
    icon: 'rotate_left',
    label: 'LIGHT_BOX.BUTTONS.ROTATE_LEFT',
    id: 'media-rotate-left-btn',
    place: 'before-middle',
  },
  [LightboxButtonType.RotateRight]: {
    icon: 'rotate_right',
    label: 'LIGHT_BOX.BUTTONS.ROTATE_RIGHT',
    id: 'media-rotate-right-btn',
    place: 'after-middle',
  },
  [LightboxButtonType.Download]: { icon: 'download', label: 'LIGHT_BOX.BUTTONS.DOWNLOAD', id: 'media-download-btn' },
  [LightboxButtonType.Print]: {
    icon: 'print',
    label: 'LIGHT_BOX.BUTTONS.PRINT',
    id: 'media-print-btn',
    hasNoTooltip: true,
  },
  [LightboxButtonType.Save]: { icon: 'save', label: 'LIGHT_BOX.BUTTONS.SAVE', id: 'media-save-btn' },
  [LightboxButtonType.Close]: { icon: 'close', label: 'LIGHT_BOX.BUTTONS.CLOSE' },
};
