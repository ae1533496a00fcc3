import { createSelector } from '@ngxs/store';
import { TextLinesHelper } from '~/core/helpers/text-lines.helper';
import type { ExternalLink } from '~/core/models/external-link';
import { isServerCall } from '~/core/sanitiser/server-address';
import { ExternalLinksState, inOrder } from '~/core/session/external-links.state';

/** A link as the menu shows it: its label in two short lines. */
export type MenuLink = ExternalLink & { firstLine: string; secondLine: string };

const lineLength = 15;

export class ExternalLinksSelectors {
  static readonly sortedExternalLinks = createSelector([ExternalLinksState.externalLinks], inOrder);

  /** A press on one must not act on the server for whoever follows it. */
  static readonly enabledExternalLinks = createSelector([ExternalLinksSelectors.sortedExternalLinks], links =>
    links.filter(({ isEnabled, source }) => isEnabled && !isServerCall(source)).map(toMenuLink),
  );
}

function toMenuLink(link: ExternalLink): MenuLink {
  const [firstLine, secondLine] = TextLinesHelper.getTextLines(link.label ?? '', lineLength);
  return { ...link, firstLine, secondLine };
}
