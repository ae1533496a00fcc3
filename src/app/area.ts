import { ExternalRoute, FeatureRoute, ManageTeamsRoute } from '~/core/enums/routes';

export const allowedPath: readonly string[] = [FeatureRoute.Root, ManageTeamsRoute.Root, ExternalRoute.Root];

/** Whether the page at an address, as the window has it, is where people sign in. */
export function isSignIn(hash: string) {
  return ['', '#/', '#/login'].includes(hash);
}

/** The area that an address belongs to; whatever lies outside the signed-in areas counts as "login". */
export function areaOf(url: string) {
  const first = url.split(/[/?#;]/).find(Boolean) ?? '';
  return allowedPath.includes(first) ? first : 'login';
}
