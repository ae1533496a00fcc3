import { TeamSettingsRoute } from '~/core/enums/routes';
import type { Viewer } from '~/frame/data/feature-rules';
import { canOpenMenuItem } from '~/frame/data/menu-item-rules';
import { PrimaryMenuItem } from '~/frame/data/primary-menu-item';

/** The features page is none of them: by itself it opens no team settings. */
const candidates: [PrimaryMenuItem, TeamSettingsRoute][] = [
  [PrimaryMenuItem.Users, TeamSettingsRoute.Users],
  [PrimaryMenuItem.Settings, TeamSettingsRoute.ProgramSettings],
  [PrimaryMenuItem.Roles, TeamSettingsRoute.Roles],
  [PrimaryMenuItem.Groups, TeamSettingsRoute.Groups],
];

/** The section with which the team settings open for a person. */
export function firstSection(viewer: Viewer) {
  return candidates.find(([item]) => canOpenMenuItem(item, viewer))?.[1] ?? null;
}
