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
  /** The page lists all of these. */
  isListWhole?: boolean;
}

/** Copies the items of a list, each once. To be made where services are injected. */
export class CopyCreation<Copy extends Listed> {
  private readonly creation = new SingleCreation<Listed, Copy>();

  /** Whoever sees the lost copy in their `list` wants another one. */
  copy(source: Listed, list: readonly Pick<Listed, 'id'>[], copying: Copying<Copy>, team?: OpenTeam) {
    const { duplicate, search, isListWhole } = copying;
    const isCopy = (item: Copy, { name }: Listed) => !list.some(({ id }) => id === item.id) && item.name.includes(name);
    const creation = {
      ...lookInList(source, search, isCopy, isListWhole ? list : undefined),
      create: duplicate,
      update: (_: Listed, copy: Copy) => of(copy),
    };
    return this.creation.store(source.id, source, creation, team);
  }
}
