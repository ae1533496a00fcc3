import { inject } from '@angular/core';
import { type Observable, of, switchMap } from 'rxjs';
import { SingleCreation } from '~/core/api/single-creation';
import { OpenTeam } from '~/core/session/open-team';

interface Listed {
  id: number;
  name: string;
}

interface Copying<Copy extends Listed> {
  duplicate(): Observable<Copy>;
  /** Reads all among which the copy will stand. */
  search(): Observable<Copy[] | null>;
}

/** Copies the items of a list, each once, in the team that shows them. To be made where services are injected. */
export class CopyCreation<Copy extends Listed> {
  private readonly openTeam = inject(OpenTeam);
  private readonly creation = new SingleCreation<Listed, Copy>();

  /** Whoever sees the lost copy in their `list` wants another one. */
  copy(source: Listed, list: readonly Listed[], { duplicate, search }: Copying<Copy>) {
    const isListed = (item: Listed) => list.some(({ id }) => id === item.id);
    return this.openTeam.sendTo(() =>
      search().pipe(
        switchMap(items =>
          this.creation.store(source.id, source, {
            create: duplicate,
            knownIds: () => (items ?? []).map(({ id }) => id),
            find: ({ name }, isNew) =>
              of(items?.find(item => isNew(item) && !isListed(item) && item.name.includes(name))),
            update: (_, copy) => of(copy),
          }),
        ),
      ),
    );
  }
}
