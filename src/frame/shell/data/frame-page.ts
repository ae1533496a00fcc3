import { Injectable, computed, inject, linkedSignal, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  ActivationStart,
  type Event,
  GuardsCheckEnd,
  GuardsCheckStart,
  NavigationStart,
  Router,
  RoutesRecognized,
} from '@angular/router';
import { areaUrl, isVacant, leavesPage } from '~/core/navigation/framed-page';

/** What an area's frame holds: a page, the next one on its way, or one that could not be opened. */
@Injectable()
export class FramePage {
  private readonly router = inject(Router);

  private readonly shown = computed(() => {
    const { finalUrl, extras } = this.router.lastSuccessfulNavigation() ?? {};
    return { url: `${finalUrl}`, browserUrl: extras?.browserUrl?.toString(), hasFailed: !!extras?.info };
  });
  private readonly isVacant = computed(() => isVacant(this.shown().url));

  /** What takes the open page's place, as soon as that page has agreed to go. */
  private successor: string | null = null;
  private readonly awaited = signal<string | null>(null);
  private readonly next = computed(() => this.router.currentNavigation() && this.awaited());

  /** What a vacant frame opens: the address, then the area's own one, whose guards know a page for everybody. */
  private readonly wanted = linkedSignal(() => {
    const { url, browserUrl, hasFailed } = this.shown();
    return this.isVacant() && !hasFailed ? [...new Set([browserUrl ?? areaUrl(url), areaUrl(url)])] : [];
  });

  readonly isFailed = computed(() => this.isVacant() && this.shown().hasFailed && !this.next());
  readonly isComing = computed(() => !!this.next() || (this.isVacant() && !this.isFailed()));
  /** Of the page that shows or is on its way. */
  readonly address = computed(() => this.next() ?? this.shown().browserUrl ?? this.shown().url);

  constructor() {
    this.router.events.pipe(takeUntilDestroyed()).subscribe(event => this.follow(event));
  }

  /** Opens a page in a vacant frame, unless somebody else is doing so. */
  fill() {
    const [address, ...others] = this.wanted();
    if (!address || this.router.currentNavigation()) return;
    this.wanted.set(others);
    untracked(() => this.open(address));
  }

  retry() {
    this.open(this.address());
  }

  private open(address: string) {
    this.router.navigateByUrl(address, { replaceUrl: true }).catch(() => undefined);
  }

  private follow(event: Event) {
    if (event instanceof NavigationStart) {
      this.awaited.set(leavesPage(this.router, event.url) ? event.url : null);
    } else if (event instanceof RoutesRecognized) {
      this.successor = leavesPage(this.router, event.url, event.state) ? event.urlAfterRedirects : null;
    } else if (event instanceof GuardsCheckStart) {
      this.awaited.set(null);
    } else if (event instanceof ActivationStart || event instanceof GuardsCheckEnd) {
      this.awaited.set(this.successor);
    }
  }
}
