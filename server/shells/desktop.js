// A desktop shell for a browser: a script that runs before the page's own.
// `desktop` plays the shell: it hears the client, and can say something itself.

const listeners = {};

const ipcRenderer = {
  on(channel, listener) {
    (listeners[channel] ??= []).push(listener);
  },
  send(channel, ...values) {
    desktop.sent.push([channel, ...structuredClone(values)]);
  },
};

// Pages of the shell have Node's globals as well.
const process = { platform: 'darwin', release: { name: 'node' }, versions: { node: '20.0.0' } };
const modules = { electron: { ipcRenderer }, process };

const desktop = {
  /** What the client has said since the page was loaded: [channel, ...values]. */
  sent: [],
  /** The meeting in which the shell shares screens. */
  meeting: null,

  say(channel, data) {
    for (const listen of listeners[channel] ?? []) listen({}, data);
  },
};

Object.assign(window, {
  desktop,
  process,
  meetingUtils: { setupScreenSharingRender: meeting => (desktop.meeting = meeting) },
  require(name) {
    if (!modules[name]) throw new Error(`Cannot find module '${name}'`);
    return modules[name];
  },
});
