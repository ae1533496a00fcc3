import { loadImageForCropping } from './crop-picture';

it.each([
  ['our own server', '/api/File/Preview/5', 'include'],
  ['another server, which could redirect the request to an API call', 'https://a.example/1.png', 'omit'],
])('an image for cropping is loaded with cookies only from our own server (%s)', async (_, source, credentials) => {
  const fetch = vi.fn().mockRejectedValue(new Error('offline'));
  vi.stubGlobal('fetch', fetch);
  await expect(loadImageForCropping(source)).rejects.toThrow('offline');
  expect(fetch).toHaveBeenCalledWith(source, { credentials });
});
