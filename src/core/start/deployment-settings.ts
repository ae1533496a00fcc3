import { BuildConfiguration, type DeploymentSettings } from '~/core/build/build-configuration';

const file = 'settings.json';

/** Reads the deployment's settings; nothing else may run before. */
export async function loadDeploymentSettings() {
  const reply = await fetch(file);
  if (!reply.ok) throw new Error(`${file}: ${reply.status} ${reply.statusText}`);
  BuildConfiguration.settings = checked(await reply.json().catch(() => null));
}

/** A setting of another kind than the default one would fail much later and far away. */
export function checked(settings: unknown): DeploymentSettings {
  if (!settings || typeof settings !== 'object' || Array.isArray(settings)) throw new Error(`${file} is not readable`);
  const given = settings as Record<string, unknown>;
  for (const [name, value] of Object.entries(BuildConfiguration.settings)) {
    if (name in given && kindOf(given[name]) !== kindOf(value)) {
      throw new Error(`${file}: "${name}" must be a ${kindOf(value)}`);
    }
  }
  return { ...BuildConfiguration.settings, ...given };
}

function kindOf(value: unknown) {
  return Array.isArray(value) ? 'list' : value === null ? 'null' : typeof value;
}
