import { BuildConfiguration } from '~/core/build/build-configuration';

/** The preview of a link in a message or post. */
export class ExternalLinkModel {
  url!: string;
  originalUrl!: string;
  title?: string;
  isVideo?: boolean;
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
  return BuildConfiguration.settings.excludeUrlsFromPreview.some(prefix => url.toLowerCase().startsWith(prefix));
}
