import { BuildConfiguration } from '~/core/build/build-configuration';

/** The preview of a link in a message or post. */
export class ExternalLinkModel {
  url!: string;
  originalUrl!: string;
  title?: string;
  pageTitle?: string;
  description?: string;
  imageUrl?: string;
  favicon?: string;
  isVideo?: boolean;
  videoUrl?: string;
  embedVideo?: string;
  videoWidth: number;
  videoHeight: number;
  isExcludeFromPreview?: boolean;

  constructor(record?: Partial<ExternalLinkModel>) {
    Object.assign(this, record);
    this.videoWidth = Number(record?.videoWidth);
    this.videoHeight = Number(record?.videoHeight);
    if (this.url) this.isExcludeFromPreview = isExcludedFromPreview(this.url);
  }
}

function isExcludedFromPreview(url: string) {
  // It comes out of a message, where anything may stand in its place.
  const address = String(url).toLowerCase();
  return BuildConfiguration.settings.excludeUrlsFromPreview.some(prefix => address.startsWith(prefix));
}
