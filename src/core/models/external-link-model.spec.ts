import { BuildConfiguration } from '~/core/build/build-configuration';
import { ExternalLinkModel } from './external-link-model';

it('a link has no preview if the settings exclude its web address', () => {
  const { settings } = BuildConfiguration;
  BuildConfiguration.settings = { ...settings, excludeUrlsFromPreview: ['https://code.test'] };
  expect(new ExternalLinkModel({ url: 'HTTPS://Code.test/x' }).isExcludeFromPreview).toBe(true);
  expect(new ExternalLinkModel({ url: 'https://a.test/https://code.test' }).isExcludeFromPreview).toBe(false);
  expect(new ExternalLinkModel({ url: 5 as never }).isExcludeFromPreview).toBe(false);
  BuildConfiguration.settings = settings;
});
