import {
  type ConnectedPosition,
  OverlayContainer,
  type OverlayRef,
  createFlexibleConnectedPositionStrategy,
  createOverlayRef,
} from '@angular/cdk/overlay';
import { ComponentPortal } from '@angular/cdk/portal';
import { Injectable, Injector, type Type, type ViewContainerRef, inject, inputBinding, signal } from '@angular/core';
import { Subject, type Subscription, delay, filter, fromEvent, switchMap, take, takeUntil, timer } from 'rxjs';
import { CustomOverlayContainer } from './custom-overlay-container';

/** What an overlay belongs to. */
export interface OverlayOwner {
  featureId: number;
  uid?: string;
}

export interface OverlayRequest extends OverlayOwner {
  component: Type<unknown>;
  /** The component's inputs; they follow the signals that they read. */
  data: Record<string, () => unknown>;
  /** Asked when the overlay opens: the origin may have moved by then. */
  positions: () => ConnectedPosition[];
  origin: HTMLElement;
  viewContainerRef: ViewContainerRef;
  overlayContainer?: HTMLElement | null;
  isTouchDevice: boolean;
  /** Opened by a key, it stays wherever the pointer goes. */
  isByKeyboard?: boolean;
}

interface Shown {
  request: OverlayRequest;
  overlay: OverlayRef;
  formerFocus: Element | null;
}

const pause = 500;

/** The one overlay at a message: it comes under a resting pointer, or at once, and goes when the person turns away. */
@Injectable({ providedIn: 'root' })
export class ReactionOverlayService {
  private readonly container = inject(CustomOverlayContainer);
  private readonly closings = new Subject<void>();

  readonly closed = this.closings.asObservable();

  private readonly shown = signal<Shown | null>(null);
  private hovered: OverlayOwner | null = null;
  private opening?: Subscription;
  private leaving?: ReturnType<typeof setTimeout>;

  get opened(): OverlayOwner | null {
    return this.shown()?.request ?? null;
  }

  isOpenFor(owner: OverlayOwner) {
    return isSame(this.opened, owner);
  }

  /** Messages also move under a resting pointer: only one that moves itself has chosen where it is. */
  hoverTimer(request: OverlayRequest) {
    if (this.shown()?.request.isByKeyboard) return;
    if (this.isOpenFor(request)) return this.stay();
    this.forgetHovered();
    this.hovered = request;
    this.opening = fromEvent(request.origin, 'mousemove')
      .pipe(take(1), delay(pause))
      .subscribe(() => this.open(request));
  }

  leaveTimer(featureId: number, uid?: string) {
    const owner = { featureId, uid };
    if (isSame(this.hovered, owner)) this.forgetHovered();
    if (!this.isOpenFor(owner) || this.shown()?.request.isByKeyboard) return;
    this.leaving ??= setTimeout(() => this.close(), pause);
  }

  open(request: OverlayRequest) {
    this.forgetHovered();
    this.close();
    const { component, data, viewContainerRef } = request;
    const overlay = this.create(request);
    const inputs = Object.entries(data).map(([name, value]) => inputBinding(name, value));
    this.shown.set({ request, overlay, formerFocus: document.activeElement });
    overlay.attach(new ComponentPortal(component, viewContainerRef, null, null, inputs));
    this.watch(request, overlay);
  }

  close() {
    const shown = this.shown();
    if (!shown) return;
    const { overlay, formerFocus } = shown;
    const hadFocus = isWithin(overlay, document.activeElement);
    this.shown.set(null);
    this.stay();
    overlay.dispose();
    if (hadFocus && formerFocus instanceof HTMLElement) formerFocus.focus({ preventScroll: true });
    this.closings.next();
  }

  /** For an owner that goes, or has nothing to offer any more. */
  dismiss(owner: OverlayOwner) {
    if (isSame(this.hovered, owner)) this.forgetHovered();
    if (this.isOpenFor(owner)) this.close();
  }

  private create(request: OverlayRequest) {
    const { origin, positions, overlayContainer, viewContainerRef, isTouchDevice, isByKeyboard } = request;
    const parent = viewContainerRef.injector;
    const positionStrategy = createFlexibleConnectedPositionStrategy(parent, origin)
      .withPositions(positions())
      .withFlexibleDimensions(false)
      .withPush(false);
    const injector = Injector.create({ parent, providers: [{ provide: OverlayContainer, useValue: this.container }] });
    this.container.setCustomContainerElement(overlayContainer);
    const panelClass = isTouchDevice || isByKeyboard ? 'page-layer' : [];
    const overlay = createOverlayRef(injector, { positionStrategy, panelClass, usePopover: false });
    this.container.removeCustomContainerElement();
    return overlay;
  }

  private watch({ featureId, uid, origin, isTouchDevice, isByKeyboard }: OverlayRequest, overlay: OverlayRef) {
    const inPage = (type: string) => fromEvent(document, type, { capture: true, passive: true });

    overlay
      .keydownEvents()
      .pipe(filter(({ key }) => key === 'Escape'))
      .subscribe(escape => {
        escape.preventDefault();
        this.close();
      });
    inPage('scroll')
      .pipe(takeUntil(this.closed))
      .subscribe(() => overlay.updatePosition());

    if (isTouchDevice || isByKeyboard) {
      // The finger that has opened it may still end in a click.
      timer(isByKeyboard ? 0 : pause)
        .pipe(
          switchMap(() => inPage('click')),
          filter(({ target }) => !isWithin(overlay, target)),
          takeUntil(this.closed),
        )
        .subscribe(() => this.close());
    } else {
      inPage('mouseover')
        .pipe(takeUntil(this.closed))
        .subscribe(({ target }) =>
          origin.contains(target as Node) || isWithin(overlay, target) ? this.stay() : this.leaveTimer(featureId, uid),
        );
    }
  }

  private stay() {
    clearTimeout(this.leaving);
    this.leaving = undefined;
  }

  private forgetHovered() {
    this.opening?.unsubscribe();
    this.hovered = null;
  }
}

/** An echo keeps its `uid` when the server gives it an id. */
function isSame(one: OverlayOwner | null, other: OverlayOwner) {
  return !!one && (one.uid ? one.uid === other.uid : one.featureId === other.featureId);
}

/** The menu that an overlay unfolds lies elsewhere in the page. */
function isWithin({ overlayElement }: OverlayRef, target: EventTarget | null) {
  if (!(target instanceof Element)) return false;
  const menuId = overlayElement.querySelector('[aria-controls]')?.getAttribute('aria-controls');
  return overlayElement.contains(target) || (!!menuId && target.closest('[role=menu]')?.id === menuId);
}
