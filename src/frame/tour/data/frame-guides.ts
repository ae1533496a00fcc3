import type { TourAnchor } from './tour-anchor';

/** Stands on the member area's frame. */
export const welcomeGuide: TourAnchor = {
  anchorName: 'WELCOME_1',
  component: () => import('../welcome-guide.component').then(m => m.WelcomeGuideComponent),
  position: { originX: 'center', originY: 'top', overlayX: 'end', overlayY: 'center', offsetY: 12 },
};

/** Stands on the header's support link. */
export const communicationHubGuide: TourAnchor = {
  anchorName: 'COMMUNICATION_HUB_1',
  component: () => import('../communication-hub-guide.component').then(m => m.CommunicationHubGuideComponent),
};
