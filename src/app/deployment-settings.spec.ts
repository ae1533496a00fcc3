import { validateAndCompleteSettings } from './deployment-settings';

it('missing deployment settings get default values', () => {
  expect(validateAndCompleteSettings({ serverOrigin: 'https://team.example/' })).toMatchObject({
    serverOrigin: 'https://team.example',
    instanceName: 'orvane',
  });
});

it.each([
  ['no JSON', null, 'settings.json is not readable'],
  ['a list', [], 'settings.json is not readable'],
  ['a number as address', { serverOrigin: 3 }, 'settings.json: "serverOrigin" must be a string'],
  ['a text in place of a list', { videoHosts: 'video.example' }, 'settings.json: "videoHosts" must be a list'],
  ['an unknown instance', { instanceName: 'harbour' }, 'settings.json: "instanceName" must be one of orvane, demo'],
])('invalid deployment settings are refused with a message that names the error (%s)', (_, settings, message) => {
  expect(() => validateAndCompleteSettings(settings)).toThrow(message);
});
