import { createSelector } from '@ngxs/store';
import { TextLinesHelper } from '~/core/helpers/text-lines.helper';
import type { ExternalLink } from '~/core/models/external-link';
import { ExternalLinksState } from '~/core/session/external-links.state';

/** A link as the menu shows it: its label in two short lines. */
export type MenuLink = ExternalLink & { firstLine: string; secondLine: string };

const lineLength = 15;

export class ExternalLinksSelectors {
  static readonly sortedExternalLinks = createSelector([ExternalLinksState.externalLinks], links =>
    links.toSorted((a, b) => (a.indexNumber ?? 0) - (b.indexNumber ?? 0)),
  );

  static readonly enabledExternalLinks = createSelector([ExternalLinksSelectors.sortedExternalLinks], links =>
    links.filter(link => link.isEnabled).map(toMenuLink),
  );
}

function toMenuLink(link: ExternalLink): MenuLink {
  const [firstLine, secondLine] = TextLinesHelper.getTextLines(link.label ?? '', lineLength);
  return { ...link, firstLine, secondLine };
}
