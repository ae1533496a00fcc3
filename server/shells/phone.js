// A phone's shell for a browser: the script that a phone's package brings as shell.js.
// `phone` plays the device: its owner, its network, its buttons.

const phone = {
  /** What the client has asked of the device since the page was loaded: [plug-in.operation, ...arguments]. */
  calls: [],
  refused: new Set(),
  isOnline: true,

  /** Something that the device's own side reports, once the client wants to hear it. */
  async emit(target, args) {
    await uiIsReady;
    talk.BridgePlugin.emit('bridgeEvent', { target, type: 1, nonBlocking: true, arguments: args });
  },

  /** A tap on a push while the client is open; iOS hands on what the push carried. */
  tapPush(push) {
    const data = {
      ...push,
      notificationType: String(push.notificationType),
      routeParams: JSON.stringify({ RouteParameters: push.routeParams }),
    };
    talk.PushNotifications.emit('pushNotificationActionPerformed', { notification: { data } });
  },

  /** A tap on a push while the client is closed: the next start page hears of it. */
  keepPush(push) {
    localStorage.setItem('device-push', JSON.stringify(push));
  },

  /** "pause", "resume" or "backbutton"; answers whether the client has taken care of it. */
  press(event) {
    return !document.dispatchEvent(new Event(event, { cancelable: true }));
  },

  /** Permissions: "location" and "storage". */
  refuse(permission, isRefused = true) {
    this.refused[isRefused ? 'add' : 'delete'](permission);
  },

  setOnline(isOnline) {
    this.isOnline = isOnline;
    talk.Network.emit('networkStatusChange', { connected: isOnline });
  },
};

const talk = { BridgePlugin: listeners(), Keyboard: listeners(), Network: listeners(), PushNotifications: listeners() };

// The stand-in server holds the device's files, so that the page can show them and they outlive a reload.
if (!localStorage.getItem('device-id'))
  localStorage.setItem('device-id', crypto.getRandomValues(new BigUint64Array(1)));
const fileSegment = `/_device_file_/${localStorage.getItem('device-id')}`;
const webAddressOf = path => location.origin + fileSegment + path.replace('file://', '');

let recordingIsWritten;
let startReporting;
const uiIsReady = new Promise(resolve => (startReporting = resolve));

const bridge = {
  apiCall,
  async uiReady() {
    setTimeout(startReporting);
  },
  async getToken() {
    return { value: localStorage.getItem('device-token') ?? '' };
  },
  async baseUrl() {
    return { value: location.origin };
  },
  async startCall({ conversationId }) {
    const reply = await askForCall('StartCall', conversationId);
    if (reply.status !== 200) throw new Error('The call was refused.');
    return { value: reply.data.room };
  },
  async leaveCall({ conversationId }) {
    await askForCall('LeftVideoConference', conversationId);
  },
  async downloadWithoutNotifications({ url }) {
    return { value: url };
  },
  ...silent('clearBadge', 'showPhoto', 'openFile', 'download', 'joinCall'),
  ...silent('startOutgoingSound', 'stopOutgoingSound'),
};

window.PhoneShell = {
  plugins: recorded({
    BridgePlugin: { ...talk.BridgePlugin, ...bridge },
    App: { getInfo: async () => ({ id: 'team.client' }), ...silent('exitApp') },
    AppLauncher: { openUrl: async () => ({ completed: true }) },
    FileOpener: silent('open'),
    FileSystem: {
      dataDirectory: 'file:///data/',
      externalDataDirectory: 'file:///storage/',
      tempDirectory: 'file:///tmp/',
      fileSegment,
      webAddressOf,
      async checkFile(directory, name) {
        await storage('HEAD', directory + name);
      },
      async createFile(directory, name) {
        await storage('PUT', directory + name, new Blob());
      },
      resolveDirectoryUrl: async url => ({ url }),
      async getFile({ url }, name) {
        await recordingIsWritten;
        const content = await storage('GET', url + name);
        return { file: async () => new File([content], name) };
      },
      async moveFile(directory, name, newDirectory, newName) {
        await storage('PUT', newDirectory + newName, await storage('GET', directory + name));
        await storage('DELETE', directory + name);
      },
      async removeFile(directory, name) {
        await storage('DELETE', directory + name);
      },
      async removeRecursively(directory, name) {
        await storage('DELETE', directory + name);
        return { success: true };
      },
    },
    FileTransfer: {
      async downloadFile({ url, path, headers }) {
        if (phone.refused.has('storage')) throw { code: 'OS-PLUG-FLTR-0006' };
        const reply = await (phone.isOnline ? fetch : noNetwork)(url, { headers, credentials: 'omit' });
        if (!reply.ok) throw { code: 'OS-PLUG-FLTR-0010' };
        await storage('PUT', path, await reply.blob());
      },
      checkPermissions: async () => ({ publicStorage: phone.refused.has('storage') ? 'denied' : 'granted' }),
    },
    Geolocation: {
      async getCurrentPosition() {
        if (phone.refused.has('location')) throw new Error('Location permission was denied');
        return { coords: { latitude: 59.91, longitude: 10.75 } };
      },
    },
    ImageSaver: silent('save'),
    InAppBrowser: silent('open'),
    Keyboard: talk.Keyboard,
    Media: { create: createMedia },
    Network: { ...talk.Network, getStatus: async () => ({ connected: phone.isOnline }) },
    PhotoViewer: silent('show'),
    PushNotifications: talk.PushNotifications,
    SplashScreen: silent('hide'),
    StatusBar: silent('styleDefault', 'overlaysWebView', 'backgroundColorByHexString'),
  }),
};

// The older plug-ins are objects of their own.
const { BridgePlugin } = window.PhoneShell.plugins;
Object.assign(window, {
  Bridge: { bridgeExec: action => BridgePlugin[action]() },
  QvDataAccess: { api: BridgePlugin.apiCall },
  QvFileManager: {
    download: (url, name, mimeType) => BridgePlugin.download({ url, name, mimeType }),
    downloadWithoutNotifications: async url => (await BridgePlugin.downloadWithoutNotifications({ url })).value,
  },
  QvUtils: {
    baseUrl: async () => (await BridgePlugin.baseUrl()).value,
    getToken: async () => (await BridgePlugin.getToken()).value,
    openInBrowser: async url => window.open(url),
  },
  VideoCall: {
    start: BridgePlugin.joinCall,
    stop: BridgePlugin.leaveCall,
    startOutgoingSound: BridgePlugin.startOutgoingSound,
    stopOutgoingSound: BridgePlugin.stopOutgoingSound,
  },
});

announceReady();

/** Sends a request with the token of the device's own sign-in; the page's cookies stay out of it. */
async function apiCall(request) {
  const { url, apiMethod, headers, body, responseType } = JSON.parse(JSON.stringify(request));
  if (url === 'api/routing/startUrl') return { status: 200, data: startPage() };
  const token = localStorage.getItem('device-token');
  const reply = await (phone.isOnline ? fetch : noNetwork)(url, {
    method: apiMethod,
    credentials: 'omit',
    headers: { 'content-type': 'application/json', ...headers, ...(token && { authorization: `Bearer ${token}` }) },
    body: apiMethod === 'GET' ? undefined : JSON.stringify(body),
  }).catch(() => {
    throw { data: { status: 0, statusText: 'No network', data: null } };
  });
  if (reply.headers.has('access-token')) localStorage.setItem('device-token', reply.headers.get('access-token'));
  if (reply.ok && url.endsWith('/Authorization/Logout')) localStorage.removeItem('device-token');
  const contentType = reply.headers.get('content-type') ?? '';
  const data = responseType === 'blob' ? await base64(await reply.blob()) : await reply.text();
  return {
    status: reply.status,
    statusText: reply.statusText,
    contentType,
    data: contentType.includes('json') && responseType !== 'blob' ? JSON.parse(data) : data,
  };
}

/** It has no microphone: every recording is the team's chant. */
function createMedia(path) {
  const write = async () => {
    const { data } = await apiCall({ url: '/api/File/907/Download', apiMethod: 'GET', responseType: 'blob' });
    await storage('PUT', `file://${path}`, new Blob([Uint8Array.from(atob(data), sign => sign.charCodeAt(0))]));
  };
  const media = { ...silent('startRecord', 'release'), stopRecord: () => void (recordingIsWritten = write()) };
  return recorded({ Media: media }).Media;
}

function askForCall(path, conversationId) {
  return apiCall({ url: `/api/Call/${path}?conversationId=${conversationId}`, apiMethod: 'GET' });
}

async function storage(method, path, body) {
  const address = webAddressOf(encodeURI(path).replace(/[?#]/g, encodeURIComponent));
  const reply = await fetch(address, { method, body });
  if (!reply.ok) throw { code: 1 };
  return reply.blob();
}

function startPage() {
  const pushNotification = localStorage.getItem('device-push') ?? undefined;
  localStorage.removeItem('device-push');
  const signedIn = pushNotification ? 'zel/push-redirect' : 'zel/';
  const route = localStorage.getItem('device-token') ? signedIn : 'login';
  return { url: `viewer/index.html#/${route}`, pushNotification };
}

/** Tells late listeners as well. */
function announceReady() {
  const listen = document.addEventListener.bind(document);
  const isReady = new Promise(resolve => listen('DOMContentLoaded', resolve));
  document.addEventListener = (type, listener, options) =>
    type === 'deviceready' ? isReady.then(() => listener(new Event(type))) : listen(type, listener, options);
}

/** What nobody listens to yet is kept for the first who does. */
function listeners() {
  const all = [];
  const kept = [];
  return {
    async addListener(event, listen) {
      const listener = { event, listen };
      all.push(listener);
      for (const missed of kept.splice(0)) this.emit(...missed);
      return { remove: async () => all.splice(all.indexOf(listener), 1) };
    },
    emit(event, detail) {
      const listening = all.filter(listener => listener.event === event);
      if (!listening.length) kept.push([event, detail]);
      for (const { listen } of listening) listen(detail);
    },
  };
}

function silent(...operations) {
  return Object.fromEntries(operations.map(operation => [operation, async () => undefined]));
}

function recorded(plugins) {
  for (const [name, plugin] of Object.entries(plugins)) {
    for (const [operation, value] of Object.entries(plugin)) {
      if (typeof value !== 'function') continue;
      plugin[operation] = (...args) => {
        phone.calls.push([`${name}.${operation}`, ...args]);
        return value.apply(plugin, args);
      };
    }
  }
  return plugins;
}

async function noNetwork() {
  throw new Error('No network');
}

async function base64(blob) {
  const bytes = new Uint8Array(await blob.arrayBuffer());
  return btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join(''));
}
