import { imageAddress } from './image-address';
import { BuildConfiguration } from '~/core/build/build-configuration';

it.each<[...Parameters<typeof imageAddress>, string | null]>([
  ['/api/File/Preview/15', 300, 200, 'https://team.example/api/File/Preview/15/500/294/'],
  ['/api/File/Preview/15/640/480', 43, 9000, 'https://team.example/api/File/Preview/15/100/5120/'],
  ['/api/File/Preview/15/640/480', 0, 0, 'https://team.example/api/File/Preview/15/640/480'],
  ['/api/File/Chat/ab-1', 40, 40, 'https://team.example/api/File/Chat/ab-1'],
  ['https://a.example/api/File/Preview/15', 40, 40, 'https://a.example/api/File/Preview/15'],
  ['assets/logo_sm.png', 40, 40, 'assets/logo_sm.png'],
  ['', 40, 40, null],
])('shows %s at %d × %d from %s', (source, width, height, address) => {
  BuildConfiguration.settings = { ...BuildConfiguration.settings, serverOrigin: 'https://team.example' };
  expect(imageAddress(source, width, height)).toBe(address);
});
