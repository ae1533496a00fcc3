import { slideDownTo } from '~/core/dialogs/slide-down';

/** The dialog slides down over the side panel, whose width it takes, and up again when it closes. */
export const openProfileDialog = slideDownTo({ right: '0', top: '0' });
