import { InjectionToken } from '@angular/core';
import { desktopShellModule } from '~/core/build/desktop-shell';

export interface ShellChannel {
  on(channel: string, listener: (event: unknown, data: any) => void): void;
  send(channel: string, ...values: unknown[]): void;
}

/** The way to the desktop shell; nothing in a browser or on a phone. */
export const SHELL_CHANNEL = new InjectionToken<ShellChannel | null>('shell-channel', {
  providedIn: 'root',
  factory: () => desktopShellModule()?.ipcRenderer ?? null,
});
