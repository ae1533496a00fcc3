import type { Connection } from '~/hub/hub-connector';
import { HUB_CONNECTOR } from '~/hub/hub-connector';

type Handler = (...args: any[]) => void;

/** A connection without a server: a test decides when it opens, and calls its methods. */
export class FakeConnection {
  state = 'Disconnected';
  readonly handlers = new Map<string, Handler>();
  readonly sent: unknown[][] = [];
  private closed: Handler = () => undefined;
  private settle?: { resolve: () => void; reject: (error: Error) => void };

  start() {
    this.state = 'Connecting';
    return new Promise<void>((resolve, reject) => (this.settle = { resolve, reject }));
  }

  open() {
    this.state = 'Connected';
    this.settle!.resolve();
    return turn();
  }

  refuse(error = new Error('refused')) {
    this.state = 'Disconnected';
    this.settle!.reject(error);
    return turn();
  }

  async stop() {
    if (this.state === 'Connecting') await this.refuse(new Error('stopped'));
    else if (this.state === 'Connected') this.close();
  }

  /** The server or the network ends it. */
  close() {
    this.state = 'Disconnected';
    this.closed();
  }

  receive(method: string, args?: unknown, updateTime = 1) {
    this.handlers.get(method)?.({ args, updateTime });
  }

  async send(...call: unknown[]) {
    this.sent.push(call);
  }

  on(method: string, handler: Handler) {
    this.handlers.set(method, handler);
  }

  off(method: string) {
    this.handlers.delete(method);
  }

  onclose(handler: Handler) {
    this.closed = handler;
  }

  onreconnecting() {}

  onreconnected() {}
}

/** Gives the hub fake connections; `connections` lists them, oldest first. */
export function fakeHub() {
  const connections: FakeConnection[] = [];
  const connect = async () => {
    const connection = new FakeConnection();
    connections.push(connection);
    return connection as unknown as Connection;
  };
  return { connections, provider: { provide: HUB_CONNECTOR, useValue: connect } };
}

/** Lets everything that is due happen. */
export function turn() {
  return new Promise<void>(resolve => setTimeout(resolve));
}
