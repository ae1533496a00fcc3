import type { TourAnchor } from '~/frame/tour/data/tour-anchor';

/** The step of the guided tour that points at the chat's search field. */
export const chatWelcomeGuide: TourAnchor = {
  anchorName: 'CHAT_WELCOME_1',
  component: () => import('./chat-welcome-guide.component').then(m => m.ChatWelcomeGuideComponent),
  position: { originX: 'start', originY: 'bottom', overlayX: 'center', overlayY: 'top' },
};

/** The step of the guided tour that points at the button to start a video call. */
export const chatVideoGuide: TourAnchor = {
  anchorName: 'CHAT_VIDEO_1',
  component: () => import('./chat-video-guide.component').then(m => m.ChatVideoGuideComponent),
  position: { originX: 'end', originY: 'bottom', overlayX: 'end', overlayY: 'top' },
};

/** The step of the guided tour that points at the text field for new messages. */
export const chatMessageGuide: TourAnchor = {
  anchorName: 'CHAT_MESSAGE_1',
  component: () => import('./chat-message-guide.component').then(m => m.ChatMessageGuideComponent),
  position: { originX: 'start', originY: 'top', overlayX: 'start', overlayY: 'bottom' },
};
