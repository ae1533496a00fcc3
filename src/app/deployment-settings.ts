import { DeploymentError } from './start-failure';
import { BuildConfiguration, type DeploymentSettings } from '~/core/build/build-configuration';
import { RememberedSettings } from '~/core/build/remembered-settings';

const file = 'settings.json';
const instanceNames: unknown[] = ['orvane', 'demo'] satisfies DeploymentSettings['instanceName'][];

/** Reads the deployment's settings; nothing else may run before. */
export async function loadDeploymentSettings() {
  const reply = await fetch(file).catch(() => null);
  if (!reply?.ok) throw new DeploymentError(`${file} can't be loaded${reply ? ` (${reply.status})` : ''}`);
  BuildConfiguration.settings = checked(await reply.json().catch(() => null));
  RememberedSettings.keep(BuildConfiguration.settings);
}

/** A wrong setting would fail much later and far away. */
export function checked(settings: unknown): DeploymentSettings {
  if (!settings || typeof settings !== 'object' || Array.isArray(settings))
    throw new DeploymentError(`${file} is not readable`);
  const given = settings as Record<string, unknown>;
  for (const [name, value] of Object.entries(BuildConfiguration.settings)) {
    if (name in given && kindOf(given[name]) !== kindOf(value)) {
      throw new DeploymentError(`${file}: "${name}" must be a ${kindOf(value)}`);
    }
  }
  const complete: DeploymentSettings = { ...BuildConfiguration.settings, ...given };
  if (!instanceNames.includes(complete.instanceName)) {
    throw new DeploymentError(`${file}: "instanceName" must be one of ${instanceNames.join(', ')}`);
  }
  return { ...complete, serverOrigin: complete.serverOrigin.replace(/\/+$/, '') };
}

function kindOf(value: unknown) {
  return Array.isArray(value) ? 'list' : value === null ? 'null' : typeof value;
}
