import type { DeploymentSettings } from './build-configuration';
import { remember } from './remember';

type Remembered = Pick<DeploymentSettings, 'serverOrigin' | 'instanceName'>;

const key = 'orvane_settings';

/** What the last start has read of the deployment's settings: good for a guess, until they are read anew. */
export const RememberedSettings = {
  read(): Remembered | null {
    try {
      return JSON.parse(localStorage.getItem(key) ?? 'null');
    } catch {
      return null;
    }
  },

  keep({ serverOrigin, instanceName }: Remembered) {
    remember(key, JSON.stringify({ serverOrigin, instanceName }));
  },
};
