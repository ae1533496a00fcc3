import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, Injector, computed, inject, linkedSignal, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  ActivatedRoute,
  ActivationStart,
  type Data,
  type Event,
  GuardsCheckEnd,
  GuardsCheckStart,
  NavigationStart,
  Router,
  type RouterStateSnapshot,
  RoutesRecognized,
} from '@angular/router';
import { areaUrl, isVacant, leavesPage, sectionOf } from '~/core/navigation/framed-page';
import { ApplicationVersionApiService } from '~/core/version/application-version-api.service';
import type { LoadingShape } from '~/shared/load-failure/loading-rows.component';

/** What an area's frame holds: a page, the next one on its way, or one that could not be opened. */
@Injectable()
export class FramePage {
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);

  private readonly shown = computed(() => {
    const { finalUrl, extras } = this.router.lastSuccessfulNavigation() ?? {};
    const failure = extras?.info as { error: unknown } | undefined;
    return { url: `${finalUrl}`, browserUrl: extras?.browserUrl?.toString(), hasFailed: !!failure, ...failure };
  });
  private readonly isVacant = computed(() => isVacant(this.shown().url));

  /** What takes the open page's place, as soon as that page has agreed to go. */
  private successor: string | null = null;
  private retrial?: Promise<unknown>;
  private readonly awaited = signal<string | null>(null);
  private readonly next = computed(() => this.router.currentNavigation() && this.awaited());
  /** Of a change within the open page that nothing holds back any more. */
  private readonly changingTo = signal<string | null>(null);

  /** What a vacant frame opens: the address, then the area's own one, whose guards know a page for everybody. */
  private readonly wanted = linkedSignal(() => {
    const { url, browserUrl, hasFailed } = this.shown();
    return this.isVacant() && !hasFailed ? [...new Set([browserUrl ?? areaUrl(url), areaUrl(url)])] : [];
  });

  readonly isFailed = computed(() => this.isVacant() && this.shown().hasFailed && !this.next());
  readonly isComing = computed(() => !!this.next() || (this.isVacant() && !this.isFailed()));
  /** Of the page that shows or is on its way. */
  readonly address = computed(() => {
    const coming = this.next() ?? (this.router.currentNavigation() && this.changingTo());
    return coming ?? this.shown().browserUrl ?? this.shown().url;
  });

  private readonly pages = inject(ActivatedRoute).routeConfig?.children ?? [];
  /** What comes looks like this, as its route says by `awaited`. */
  readonly shape = signal<LoadingShape>('rows');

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
    this.retrial = this.open(this.address());
  }

  /** For a press: a server that has been updated no longer has this version's pages. */
  async reloadIfOutdated() {
    await this.retrial;
    if (!this.isFailed() || this.shown().error instanceof HttpErrorResponse) return;
    const version = this.injector.get(ApplicationVersionApiService).get();
    version.subscribe({ next: () => location.reload(), error: () => undefined });
  }

  private open(address: string) {
    return this.router.navigateByUrl(address, { replaceUrl: true }).catch(() => undefined);
  }

  private expect(data?: Data) {
    this.shape.set(data?.['awaited'] ?? 'rows');
  }

  private follow(event: Event) {
    if (event instanceof NavigationStart) {
      const section = sectionOf(event.url);
      this.expect(this.pages.find(({ path }) => path && section.endsWith(`/${path}`))?.data);
      this.awaited.set(leavesPage(this.router, event.url) ? event.url : null);
      this.changingTo.set(null);
    } else if (event instanceof RoutesRecognized) {
      this.expect(innermost(event.state).data);
      this.successor = leavesPage(this.router, event.url, event.state) ? event.urlAfterRedirects : null;
    } else if (event instanceof GuardsCheckStart) {
      this.awaited.set(null);
    } else if (event instanceof ActivationStart || event instanceof GuardsCheckEnd) {
      this.awaited.set(this.successor);
      if (event instanceof GuardsCheckEnd && event.shouldActivate && !isVacant(event.urlAfterRedirects)) {
        this.changingTo.set(event.urlAfterRedirects);
      }
    }
  }
}

function innermost({ root }: RouterStateSnapshot) {
  let route = root;
  while (route.firstChild) route = route.firstChild;
  return route;
}
