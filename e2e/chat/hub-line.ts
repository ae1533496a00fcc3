import type { Page, WebSocketRoute } from '@playwright/test';

/** One page's way to the hub, in a test's hand. */
export class HubLine {
  private sockets: WebSocketRoute[] = [];
  private isDead = false;
  private isRefusing = false;

  /** Before the page loads. */
  lay = (page: Page) =>
    page.routeWebSocket(/\/zelhub/, async socket => {
      if (this.isRefusing) return socket.close();
      const server = socket.connectToServer();
      this.sockets = [socket, server];
      server.onMessage(frame => this.isDead || socket.send(frame));
    });

  /** Nothing comes through any more, and the page doesn't know. */
  goDead() {
    this.isDead = true;
  }

  /** The page learns that its connection is lost. */
  async cut() {
    const lost = this.sockets.splice(0);
    this.isDead = false;
    await Promise.all(lost.map(socket => socket.close()));
  }

  /** No new connection either, until `restore`. */
  takeAway() {
    this.isRefusing = true;
    return this.cut();
  }

  restore() {
    this.isRefusing = false;
  }
}
