import { randomBytes } from 'node:crypto';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

export interface Session {
  token: string;
  personId: number;
  /** The team that the person has open, so that a restart moves nobody. */
  programId: number | null;
}

/** Who is signed in. Kept in a file, when there is one, so that a restart signs nobody out. */
export class Sessions {
  private sessions: Session[];

  constructor(private readonly file?: string) {
    this.sessions = this.readFile();
  }

  get all(): readonly Session[] {
    return this.sessions;
  }

  find(token: string | undefined) {
    return this.sessions.find(session => session.token === token);
  }

  open(personId: number, programId: number | null) {
    const session = { token: randomBytes(24).toString('base64url'), personId, programId };
    this.keep([...this.sessions, session]);
    return session;
  }

  close(matches: (session: Session) => boolean) {
    this.keep(this.sessions.filter(session => !matches(session)));
  }

  setTeam(personId: number, programId: number | null) {
    this.keep(this.sessions.map(session => (session.personId === personId ? { ...session, programId } : session)));
  }

  private keep(sessions: Session[]) {
    this.sessions = sessions;
    if (!this.file) return;
    mkdirSync(dirname(this.file), { recursive: true });
    writeFileSync(this.file, JSON.stringify(sessions, null, 2), { mode: 0o600 });
  }

  private readFile(): Session[] {
    try {
      return this.file ? JSON.parse(readFileSync(this.file, 'utf8')) : [];
    } catch {
      return [];
    }
  }
}
