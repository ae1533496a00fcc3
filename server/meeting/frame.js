// A meeting without picture and sound: a tile for each person, and a recorder that records the tiles.

const canvas = document.querySelector('canvas');
const pen = canvas.getContext('2d');
const people = new Map();
const begun = Date.now();
let subject = '';
/** The page around the frame. */
let hostOrigin;

addEventListener('message', ({ source, origin, data, ports }) => {
  if (source !== parent) return;
  hostOrigin = origin;
  if (data.type === 'enter') enter(data, ports[0]);
  if (data.type === 'recorder_start') inTurn(startRecording);
  if (data.type === 'recorder_stop') inTurn(stopRecording);
});

function enter({ room, jwt }, port) {
  const socket = new WebSocket(new URL('socket', location.href.replace(/^http/, 'ws')));
  const report = (name, detail) => port.postMessage([name, detail]);
  const news = {
    admitted({ id, name }) {
      people.set(id, name);
      report('videoConferenceJoined', { roomName: room, id });
      tellHost('recorder_ready');
    },
    came({ id, name }) {
      people.set(id, name);
      report('participantJoined', { id, displayName: name });
    },
    went({ id }) {
      people.delete(id);
      report('participantLeft', { id });
    },
    text: ({ id, text }) =>
      report('endpointTextMessageReceived', { data: { eventData: { text }, senderInfo: { id } } }),
  };
  const commands = {
    subject: title => (subject = title),
    sendEndpointTextMessage: (to, text) =>
      socket.readyState === WebSocket.OPEN && socket.send(JSON.stringify({ to, text })),
  };

  socket.onopen = () => socket.send(JSON.stringify({ room, jwt }));
  socket.onclose = () => report('videoConferenceLeft', { roomName: room });
  socket.onmessage = ({ data }) => {
    const message = JSON.parse(data);
    news[message.type](message);
    list();
  };
  port.onmessage = ({ data: [name, ...values] }) => {
    commands[name]?.(...values);
    list();
  };

  document.getElementById('meeting-hang-up-btn').onclick = () => socket.close();
  document.getElementById('meeting-share-btn').onclick = ({ target }) => {
    const on = target.ariaPressed !== 'true';
    target.ariaPressed = on;
    report('screenSharingStatusChanged', { on });
  };
}

/** The canvas in words, for screen readers and tests. */
function list() {
  const items = [...people.values()].map(name => Object.assign(document.createElement('li'), { textContent: name }));
  canvas.querySelector('h1').textContent = subject;
  canvas.querySelector('ul').replaceChildren(...items);
}

function draw() {
  const [margin, top] = [16, 112];
  const columns = Math.ceil(Math.sqrt(people.size));
  const width = (canvas.width - margin) / columns;
  const height = (canvas.height - top) / Math.ceil(people.size / columns);

  pen.fillStyle = '#111614';
  pen.fillRect(0, 0, canvas.width, canvas.height);
  write(`${subject}   ${new Date(Date.now() - begun).toISOString().slice(11, 19)}`, canvas.width / 2, 80, 22);
  for (const [place, name] of [...people.values()].entries()) {
    const [left, above] = [margin + (place % columns) * width, top + Math.floor(place / columns) * height];
    pen.fillStyle = `hsl(${(name.length * 47 + name.charCodeAt(0) * 13) % 360} 22% 24%)`;
    pen.beginPath();
    pen.roundRect(left, above, width - margin, height - margin, 16);
    pen.fill();
    write(name, left + (width - margin) / 2, above + (height - margin) / 2, 28);
  }
}

function write(text, x, y, size) {
  Object.assign(pen, {
    fillStyle: '#fff',
    font: `${size}px system-ui, sans-serif`,
    textAlign: 'center',
    textBaseline: 'middle',
  });
  pen.fillText(text, x, y, canvas.width - 32);
}

setInterval(draw, 200);

let recorder;
let turn = Promise.resolve();

/** A recording begins only when the one before has handed over its end. */
function inTurn(step) {
  turn = turn.then(step).catch(() => tellHost('recorder_error'));
}

function startRecording() {
  if (recorder) return;
  recorder = new MediaRecorder(canvas.captureStream(5), { mimeType: 'video/webm' });
  recorder.ondataavailable = ({ data }) => data.size && tellHost('recorder_data', data);
  recorder.onerror = () => tellHost('recorder_error');
  recorder.start(1000);
  draw();
  tellHost('recorder_start');
}

async function stopRecording() {
  if (!recorder) return;
  await new Promise(resolve => {
    recorder.onstop = resolve;
    recorder.stop();
  });
  for (const track of recorder.stream.getTracks()) track.stop();
  recorder = undefined;
  tellHost('recorder_stop');
}

function tellHost(type, data) {
  parent.postMessage({ type, data }, hostOrigin);
}
