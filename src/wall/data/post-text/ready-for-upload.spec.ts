import { readyForUpload } from './ready-for-upload';
import { AttachedFile } from '~/core/models/attached-file';
import { fakePictures } from '~/testing/pictures';

it('keeps the uuid that the text names', async () => {
  fakePictures();
  const address = vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:a');
  const file = new File(['a'], 'image.png', { type: 'image/png' });
  const picture = await readyForUpload(new AttachedFile({ file, uuid: '1-2' }));
  expect(picture).toMatchObject({ uuid: '1-2', file, name: 'image.png', size: 1, fileExtension: 'png' });
  address.mockRestore();
});
