import { BuildConfiguration } from '~/core/build/build-configuration';

type FileId = number | string;

export class FileUrlHelper {
  /**
   * Adds the server's origin to a URL that begins with "/api/", because the page may have another origin. Returns other
   * URLs unchanged.
   */
  static addOriginToApiUrl(url: string) {
    return /^\/api\//i.test(url) ? BuildConfiguration.serverOrigin + url : url;
  }

  static getDownloadUrl(id?: FileId | null) {
    return id == null ? '/api/File/Download/' : `/api/File/${id}/Download`;
  }

  static getPreviewVideoUrl(id?: FileId | null) {
    return `/api/File/Preview/Video/${id ?? ''}`;
  }

  static getPreviewVideoThumbUrl(id?: FileId | null) {
    return `/api/File/Preview/Video/Thumbnail/${id ?? ''}`;
  }

  /**
   * Returns the file's id: the first positive number at the start of a path segment. Ignores segments with an "x",
   * because they may be image sizes like "200x300".
   */
  static getFileIdFromUrl(url?: string | null) {
    return url
      ?.split('/')
      .filter(segment => !segment.includes('x'))
      .map(segment => parseInt(segment, 10))
      .find(id => id > 0);
  }

  static getFilesIdFromUrl(urls?: readonly string[] | null) {
    return (urls ?? []).map(url => this.getFileIdFromUrl(url)).filter(id => id !== undefined);
  }
}
