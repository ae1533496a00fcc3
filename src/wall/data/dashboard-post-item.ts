import { MessageTextHelper } from '~/core/helpers/message-text.helper';
import { DashboardPost } from '~/core/models/dashboard-post';
import type { ExternalLinkModel } from '~/core/models/external-link-model';

/** A post as the wall holds it. */
export class DashboardPostItem extends DashboardPost {
  processedLinks?: ExternalLinkModel[];
  /** Written by whoever is signed in. */
  own!: boolean;
  /** Its author's. */
  initials!: string;
  /** What somebody was writing below it when it was deleted. */
  unsentComment?: string;

  constructor(record?: Partial<DashboardPostItem>) {
    super(record);
    if (this.externalLinks) this.processedLinks = MessageTextHelper.extractExternalLinkModels(this.externalLinks);
  }
}
