import { preparePictureForUpload } from './prepare-picture-for-upload';
import { AttachedFile } from '~/core/models/attached-file';
import { mockImageLoading } from '~/testing/mock-image-loading';

it('a picture keeps its uuid when it is prepared for the upload', async () => {
  mockImageLoading();
  const address = vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:a');
  const file = new File(['a'], 'image.png', { type: 'image/png' });
  const picture = await preparePictureForUpload(new AttachedFile({ file, uuid: '1-2' }));
  expect(picture).toMatchObject({ uuid: '1-2', file, name: 'image.png', size: 1, fileExtension: 'png' });
  address.mockRestore();
});
