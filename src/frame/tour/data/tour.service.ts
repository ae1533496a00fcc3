import type { OverlayConfig } from '@angular/cdk/overlay';
import { DestroyRef, Injectable, Injector, computed, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Store, select } from '@ngxs/store';
import { EMPTY, type Subscription, catchError, finalize, from, switchMap, take } from 'rxjs';
import type { TourAnchor } from './tour-anchor';
import { chooseStep, unseenSteps } from './tour-steps';
import { PersonPreference } from '~/core/models/person-preference';
import { UpdatePersonPreference } from '~/core/session/person-preferences.actions';
import { PersonPreferencesState } from '~/core/session/person-preferences.state';

const category = 'GuidedTour';

/** Shows guide cards to people who meet a part of the screen for the first time, one after the other. */
@Injectable({ providedIn: 'root' })
export class TourService {
  private readonly store = inject(Store);
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private cards?: Subscription;

  private readonly preferences = select(PersonPreferencesState.personPreferencesByCategory(category));
  /** Closed since the client has started; the server may not know of them yet. */
  private readonly closed = signal<readonly string[]>([]);
  private readonly seen = computed(() =>
    this.preferences()
      ?.map(({ key }) => key)
      .concat(this.closed()),
  );

  readonly anchors = signal<readonly TourAnchor[]>([]);
  readonly filteredAnchors = computed(() => unseenSteps(this.anchors(), this.seen()));
  readonly currentAnchor = signal<TourAnchor | undefined>(undefined);
  readonly canShowTour = signal(false);

  constructor() {
    effect(() => this.checkCurrentAnchor());
  }

  registerAnchor(anchor: TourAnchor) {
    this.anchors.update(anchors => [...anchors, anchor]);
  }

  closeAnchor(anchor: TourAnchor) {
    this.anchors.update(anchors => anchors.filter(other => other !== anchor));
  }

  /** Drops every step; those of pages that open later still show. */
  closeAll() {
    this.anchors.set([]);
  }

  checkCurrentAnchor() {
    const steps = this.canShowTour() ? this.filteredAnchors() : [];
    this.currentAnchor.update(current => chooseStep(steps, current));
  }

  /** From now on the current step's card shows. */
  openAll(settings?: OverlayConfig) {
    this.cards ??= toObservable(this.currentAnchor, { injector: this.injector })
      .pipe(
        switchMap(anchor => (anchor ? this.show(anchor, settings) : EMPTY)),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe();
  }

  /** Opens a card apart from the tour. */
  async openDialog(anchor: TourAnchor, settings?: OverlayConfig) {
    const open = await this.load(anchor);
    return open(settings);
  }

  /** However a card goes, it has been seen, unless the tour itself had to stop. */
  private show(anchor: TourAnchor, settings?: OverlayConfig) {
    return from(this.load(anchor)).pipe(
      catchError(() => {
        this.closeAnchor(anchor);
        return EMPTY;
      }),
      switchMap(open => {
        const dialog = open(settings);
        return dialog.afterClose.pipe(
          take(1),
          finalize(() => {
            dialog.close();
            if (this.canShowTour()) this.markSeen(anchor);
          }),
        );
      }),
    );
  }

  private async load(anchor: TourAnchor) {
    const [{ TourDialogRef }, card] = await Promise.all([import('../tour-dialog-ref'), anchor.component()]);
    return (settings?: OverlayConfig) => {
      const dialog = new TourDialogRef(this.injector, anchor, card, settings);
      dialog.left.subscribe(() => this.closeAll());
      return dialog;
    };
  }

  private markSeen({ anchorName }: TourAnchor) {
    this.closed.update(names => [...names, anchorName]);
    const step = { category, key: anchorName, value: 'true', isPermanentlyDeleted: false };
    this.store.dispatch(new UpdatePersonPreference(new PersonPreference(step)));
  }
}
