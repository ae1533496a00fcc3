import { readFile } from 'node:fs/promises';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import type { FastifyInstance } from 'fastify';
import { type WebSocket, WebSocketServer } from 'ws';
import { Room } from '../areas/calls/room';
import { fullNameOf } from '../data/people';
import { personById } from '../data/world';
import { record } from '../input';
import type { Service } from '../service';

interface Frame {
  /** Of the participant: a person in two windows is two of them. */
  id: string;
  name: string;
  room: string;
  socket: WebSocket;
}

const pages = { 'api.js': 'text/javascript', 'frame.js': 'text/javascript', 'frame.html': 'text/html' };

export function addMeetingPages(app: FastifyInstance) {
  for (const [name, type] of Object.entries(pages)) {
    app.get(`/meeting/${name}`, async (_, reply) =>
      reply.type(`${type}; charset=utf-8`).send(await readFile(new URL(name, import.meta.url))),
    );
  }
}

/** A socket for each frame. Its first message names room and token; the others are texts to pass on. */
export class Meetings {
  private readonly sockets = new WebSocketServer({ noServer: true });
  private readonly frames = new Set<Frame>();
  private lastId = 0;

  constructor(private readonly service: Service) {}

  accept(request: IncomingMessage, socket: Duplex, head: Buffer) {
    this.sockets.handleUpgrade(request, socket, head, client => {
      client.on('error', () => client.terminate());
      client.once('message', data => this.admit(client, parsed(data)));
    });
  }

  drop() {
    for (const socket of this.sockets.clients) socket.terminate();
  }

  close() {
    this.drop();
    this.sockets.close();
  }

  private admit(socket: WebSocket, { room: roomName, jwt }: Record<string, unknown>) {
    const { world } = this.service;
    const conversation = world.conversations.find(({ call }) => call && call.room === roomName);
    const room = Room.of(this.service, conversation);
    const personId = room?.call.tokens.get(String(jwt));
    const guest = personId && conversation?.personIds.includes(personId) && room?.call.guests.get(personId);
    if (!room || !guest) return socket.close();

    const frame = {
      id: `p${++this.lastId}`,
      name: fullNameOf(personById(world, personId)!),
      room: room.call.room,
      socket,
    };
    tell([frame], { type: 'admitted', id: frame.id, name: frame.name });
    for (const other of this.beside(frame)) {
      tell([frame], { type: 'came', id: other.id, name: other.name });
      tell([other], { type: 'came', id: frame.id, name: frame.name });
    }
    this.frames.add(frame);
    guest.frames++;
    room.join(personId);

    socket.on('message', data => {
      const { to, text } = parsed(data);
      const receivers = this.beside(frame).filter(({ id }) => !to || id === to);
      tell(receivers, { type: 'text', id: frame.id, text });
    });
    socket.on('close', () => {
      this.frames.delete(frame);
      tell(this.beside(frame), { type: 'went', id: frame.id });
      guest.frames--;
      room.leave(personId);
    });
  }

  private beside(frame: Frame) {
    return [...this.frames].filter(other => other !== frame && other.room === frame.room);
  }
}

function tell(frames: Frame[], message: object) {
  for (const { socket } of frames) socket.send(JSON.stringify(message));
}

function parsed(data: unknown) {
  try {
    const message: unknown = JSON.parse(String(data));
    return record(message) ? message : {};
  } catch {
    return {};
  }
}
