import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { type WebSocket, WebSocketServer } from 'ws';
import type { HubArguments } from '../src/hub/hub-events';
import { PersonNetworkStatus } from '../src/hub/person-network-status';
import { now } from './data/time';
import { contactIdsOf, personById, type World } from './data/world';
import type { Session } from './sessions';
import type { Wire } from './wire';

interface Connection {
  socket: WebSocket;
  session: Session;
}

interface Frame {
  type: number;
  target?: string;
  arguments?: unknown[];
}

type EventName = keyof HubArguments;

/** What follows an event's name: what it carries, if anything. */
type Carried<Event extends EventName> = [HubArguments[Event]] extends [void] ? [] : [args: Wire<HubArguments[Event]>];

type Method = (personId: number, ...args: unknown[]) => void;

enum FrameType {
  Invocation = 1,
  Ping = 6,
  Close = 7,
}

const separator = '\u001e';
const pingInterval = 15_000;

/** The real-time hub: the JSON hub protocol over WebSockets, without negotiation. */
export class Hub {
  private readonly connections = new Set<Connection>();
  private readonly sockets = new WebSocketServer({ noServer: true });
  private readonly methods = new Map<string, Method>();
  private readonly pings = setInterval(() => this.ping(), pingInterval).unref();
  private closedUntil = 0;

  constructor(private readonly world: World) {}

  /** Takes the request for a socket over. */
  accept(request: IncomingMessage, socket: Duplex, head: Buffer, session?: Session) {
    if (Date.now() < this.closedUntil) return turnAway(socket, '503 Service Unavailable');
    if (!session) return turnAway(socket, '401 Unauthorized');
    this.sockets.handleUpgrade(request, socket, head, client => this.greet({ socket: client, session }));
  }

  /** Adds a method that clients may call. It gets the caller's id and the arguments as sent; other calls are ignored. */
  on(name: string, method: Method) {
    this.methods.set(name, method);
  }

  /** Tells the people, in all their windows, what has changed. */
  send<Event extends EventName>(personIds: Iterable<number>, event: Event, ...[args]: Carried<Event>) {
    this.sendUnchecked(personIds, event, args);
  }

  /** For what each of them sees in their own way. */
  sendEach<Event extends EventName>(
    personIds: Iterable<number>,
    event: Event,
    argsFor: (personId: number) => Wire<HubArguments[Event]>,
  ) {
    for (const id of personIds) if (this.isOnline(id)) this.sendUnchecked([id], event, argsFor(id));
  }

  /** For tests, which also send what no server should. */
  sendUnchecked(personIds: Iterable<number>, event: string, args: unknown) {
    const receivers = new Set(personIds);
    this.sendTo(({ personId }) => receivers.has(personId), event, args);
  }

  /** Tells the windows of ended sessions to look who is signed in, and closes their connections. */
  signOut(matches: (session: Session) => boolean) {
    this.sendTo(matches, 'Logout' satisfies EventName);
    this.afterReply(matches, socket => socket.close());
  }

  /** Breaks connections off as a lost network would; clients come back by themselves. */
  drop(matches: (session: Session) => boolean = () => true, closedForSeconds = 0) {
    this.closedUntil = Date.now() + closedForSeconds * 1000;
    for (const { socket, session } of this.connections) if (matches(session)) socket.terminate();
  }

  close() {
    clearInterval(this.pings);
    this.drop();
    this.sockets.close();
  }

  private greet(connection: Connection) {
    const { socket } = connection;
    socket.on('error', () => socket.terminate());
    socket.once('message', data => {
      const [handshake] = readFrames<{ protocol: string }>(data);
      if (handshake?.protocol !== 'json') return socket.close();
      socket.send(frame({}));
      socket.on('message', data => this.receive(connection, data));
      socket.on('close', () => this.leave(connection));
      this.enter(connection);
    });
  }

  private enter(connection: Connection) {
    const { personId } = connection.session;
    const wasOnline = this.isOnline(personId);
    this.connections.add(connection);
    this.send([personId], 'SetUsersOnline', this.onlineAround(personId));
    if (!wasOnline) this.tellOthers(personId, PersonNetworkStatus.Online);
  }

  private leave(connection: Connection) {
    const { personId } = connection.session;
    this.connections.delete(connection);
    if (!this.isOnline(personId)) this.tellOthers(personId, PersonNetworkStatus.Offline);
  }

  private receive({ socket, session }: Connection, data: unknown) {
    for (const { type, target = '', arguments: args = [] } of readFrames<Frame>(data)) {
      if (type === FrameType.Close) socket.close();
      if (type === FrameType.Invocation) this.methods.get(target)?.(session.personId, ...args);
    }
  }

  private isOnline(personId: number) {
    return [...this.connections].some(({ session }) => session.personId === personId);
  }

  private onlineAround(personId: number) {
    return contactIdsOf(this.world, personId)
      .map(id => personById(this.world, id)!)
      .filter(person => person.isAlwaysOnline || this.isOnline(person.id))
      .map(person => ({ personId: person.id, availabilityStatus: person.availabilityStatus }));
  }

  private tellOthers(personId: number, status: PersonNetworkStatus) {
    const others = contactIdsOf(this.world, personId).filter(id => id !== personId);
    const person = personById(this.world, personId);
    if (person) this.send(others, 'SetNetworkStatus', [personId, status, person.availabilityStatus]);
  }

  private sendTo(matches: (session: Session) => boolean, event: string, args?: unknown) {
    const content = frame({ type: FrameType.Invocation, target: event, arguments: [{ args, updateTime: now() }] });
    this.afterReply(matches, socket => socket.send(content));
  }

  /** Events follow the reply to the request that caused them. */
  private afterReply(matches: (session: Session) => boolean, act: (socket: WebSocket) => void) {
    setImmediate(() => {
      for (const { socket, session } of this.connections) if (matches(session)) act(socket);
    });
  }

  private ping() {
    for (const { socket } of this.connections) socket.send(frame({ type: FrameType.Ping }));
  }
}

export function turnAway(socket: Duplex, status: string) {
  socket.on('error', () => socket.destroy());
  socket.end(`HTTP/1.1 ${status}\r\nConnection: close\r\n\r\n`);
}

const frame = (content: object) => JSON.stringify(content) + separator;

/** One message may hold several frames. What isn't JSON is no frame. */
function readFrames<T>(data: unknown): T[] {
  try {
    return String(data)
      .split(separator)
      .filter(Boolean)
      .map(text => JSON.parse(text));
  } catch {
    return [];
  }
}
