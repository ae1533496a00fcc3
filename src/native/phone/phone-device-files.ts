import { inject } from '@angular/core';
import { DeviceFiles } from '../device-files';
import { FILE_SYSTEM_PLUGIN, FILE_TRANSFER_PLUGIN } from '../plugins/plugin-tokens';

export abstract class PhoneDeviceFiles extends DeviceFiles {
  readonly keepsLocalCopies = true;

  protected readonly files = inject(FILE_SYSTEM_PLUGIN);
  protected readonly transfer = inject(FILE_TRANSFER_PLUGIN);

  async checkFile(directory: string, name: string) {
    return this.files.checkFile(directory, name);
  }

  async removeRecursively(directory: string, name: string) {
    return this.files.removeRecursively(directory, name);
  }

  displaySrc(path: string) {
    return this.files.webAddressOf(path);
  }
}

export function convertValuesToStrings(headers: Record<string, unknown>) {
  return Object.fromEntries(Object.entries(headers).map(([name, value]) => [name, String(value)]));
}
