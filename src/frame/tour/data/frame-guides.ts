import type { TourAnchor } from './tour-anchor';

/** The first card of the guided tour. It is attached to the member area's frame. */
export const welcomeGuide: TourAnchor = {
  anchorName: 'WELCOME_1',
  component: () => import('../welcome-guide.component').then(m => m.WelcomeGuideComponent),
  position: { originX: 'center', originY: 'top', overlayX: 'end', overlayY: 'center', offsetY: 12 },
};

/**
 * The card of the guided tour about notifications and the profile. It is attached to the support link in the header.
 */
export const communicationHubGuide: TourAnchor = {
  anchorName: 'COMMUNICATION_HUB_1',
  component: () => import('../communication-hub-guide.component').then(m => m.CommunicationHubGuideComponent),
};
