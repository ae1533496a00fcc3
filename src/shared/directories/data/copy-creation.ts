import { type Observable, of } from 'rxjs';
import { lookInList } from '~/core/api/look-in-list';
import { SingleCreation } from '~/core/api/single-creation';
import type { OpenTeam } from '~/core/session/open-team';

interface Listed {
  id: number;
  name: string;
}

interface Copying<Copy extends Listed> {
  duplicate(): Observable<Copy>;
  /** Reads all among which the copy will stand. */
  search(): Observable<readonly Copy[] | null>;
}

/** Copies the items of a list, each once. To be made where services are injected. */
export class CopyCreation<Copy extends Listed> {
  private readonly creation = new SingleCreation<Listed, Copy>();

  /** Whoever sees the lost copy in their `list` wants another one. */
  copy(source: Listed, list: readonly Pick<Listed, 'id'>[], { duplicate, search }: Copying<Copy>, team?: OpenTeam) {
    const isListed = (copy: Copy) => list.some(({ id }) => id === copy.id);
    const copying = {
      ...lookInList(source, search, (copy, { name }) => !isListed(copy) && copy.name.includes(name)),
      create: duplicate,
      update: (_: Listed, copy: Copy) => of(copy),
    };
    return this.creation.store(source.id, source, copying, team);
  }
}
