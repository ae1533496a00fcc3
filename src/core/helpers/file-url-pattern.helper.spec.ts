import { FileUrlPatternHelper } from './file-url-pattern.helper';

const guid = '0F8fad5b-d9cb-469f-a165-70867728950e';

describe('FileUrlPatternHelper', () => {
  it.each([
    ['/api/File/Preview/15', 'api/File/Preview/15'],
    ['https://host.test/base/API/FILE/PREVIEW/15', 'api/File/Preview/15'],
    ['/api/File/Preview/15/original/', 'api/File/Preview/15'],
    ['/api/File/Preview/15/200x300', 'api/File/Preview/15'],
    ['/api/File/Preview/15/200/300/', 'api/File/Preview/15'],
    ['/api/File/Document/15', 'api/File/Document/15'],
    [`/api/File/Chat/${guid}`, `api/File/Chat/${guid}`],
    [`/api/File/Chat/{${guid}}/20/30`, `api/File/Chat/{${guid}}`],
    ['/api/File/Free/15/20/30', 'api/File/Free/15'],
    ['/api/File/GetPersonAvatar/15/20/30', 'api/File/GetPersonAvatar/15'],
    ['/api/File/15/Download', 'api/File/15/Download'],
    ['/api/File/15/Download/20/30', 'api/File/15/Download'],
    ['/api/File/15/Preview', 'api/File/15/Preview'],
    ['/api/File/15/Thumbnail/20/30', 'api/File/15/Thumbnail'],
    ['/api/File/Preview/Video/7', 'api/File/Preview/Video/7'],
    ['/api/File/Preview/Video/Thumbnail/7', 'api/File/Preview/Video/Thumbnail/7'],
    [`/api/File/Chat/Video/Thumbnail/${guid}`, `api/File/Chat/Video/Thumbnail/${guid}`],
    [`/api/File/Chat/Video/${guid}`, `api/File/Chat/Video/${guid}`],
  ])('the path of a file on the server is found even if the URL contains an image size (%s)', (url, path) => {
    const pattern = FileUrlPatternHelper.getPattern(url)!;
    expect(FileUrlPatternHelper.getOriginPath(url, pattern)).toBe(path);
  });

  it.each(['/api/File/GetPersonAvatar/15', '/api/File/Preview/15?download', '/api/File/Chat/15'])(
    'an incomplete URL isn’t recognised as the URL of a file on the server (%s)',
    url => expect(FileUrlPatternHelper.getPattern(url)).toBeUndefined(),
  );
});
