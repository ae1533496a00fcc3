import { checked } from './deployment-settings';

it('fills up what a deployment leaves out', () => {
  expect(checked({ serverOrigin: 'https://team.example/' })).toMatchObject({
    serverOrigin: 'https://team.example',
    instanceName: 'orvane',
  });
});

it.each([
  [null, 'settings.json is not readable'],
  [[], 'settings.json is not readable'],
  [{ serverOrigin: 3 }, 'settings.json: "serverOrigin" must be a string'],
  [{ videoHosts: 'video.example' }, 'settings.json: "videoHosts" must be a list'],
  [{ instanceName: 'harbour' }, 'settings.json: "instanceName" must be one of orvane, demo'],
])('names what is wrong with %j', (settings, message) => {
  expect(() => checked(settings)).toThrow(message);
});
