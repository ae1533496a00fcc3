import { type OverlayRef, createFlexibleConnectedPositionStrategy, createOverlayRef } from '@angular/cdk/overlay';
import { ComponentPortal } from '@angular/cdk/portal';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  Directive,
  ElementRef,
  Injector,
  inject,
  input,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, filter, fromEvent, map, merge } from 'rxjs';
import { AvatarInnerComponent } from '~/core/avatar/avatar-inner.component';

export interface MentionedPerson {
  id: number;
  name: string;
  photo?: string | null;
  initials?: string | null;
}

const gap = 10;

@Component({
  selector: 'chat-member-card',
  imports: [AvatarInnerComponent],
  template: `
    @let member = person();
    <zel-avatar-inner
      [photo]="member.photo"
      [initials]="member.initials"
      [personId]="member.id"
      [width]="24"
      [height]="24"
    />
    {{ member.name }}
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 8px;
      padding: 8px 12px 8px 8px;
      border-radius: var(--radius);
      background: var(--raised);
      box-shadow: var(--shadow);
      font-weight: var(--weight-medium);
    }
  `,
  host: { role: 'tooltip', '[id]': '`member-${person().id}`' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class MemberCardComponent {
  readonly person = input.required<MentionedPerson>();
}

/** Shows information about a mentioned user while the pointer is over the mention. */
@Directive({ selector: '[mentionCards]' })
export class MentionCardsDirective {
  private readonly injector = inject(Injector);

  /** The members of the conversation. No information is shown for mentions of other users. */
  readonly people = input.required<readonly MentionedPerson[]>({ alias: 'mentionCards' });

  private card?: OverlayRef;

  constructor() {
    const list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const hoveredMention = fromEvent(list, 'mouseover').pipe(
      map(({ target }) => (target as Element).closest<HTMLElement>('.callout')),
    );
    const hoverEnd = merge(
      fromEvent(list, 'mouseleave'),
      fromEvent(list, 'scroll', { passive: true }),
      fromEvent<KeyboardEvent>(document, 'keydown').pipe(filter(({ key }) => key === 'Escape')),
    ).pipe(map(() => null));
    merge(hoveredMention, hoverEnd)
      .pipe(distinctUntilChanged(), takeUntilDestroyed())
      .subscribe(mention => this.updateMemberCard(mention));
    inject(DestroyRef).onDestroy(() => this.updateMemberCard(null));
  }

  private updateMemberCard(mention: HTMLElement | null) {
    this.card?.dispose();
    this.card = undefined;
    const person = mention && this.people().find(({ id }) => id === Number(mention.dataset['id']));
    if (!person) return;
    const positionStrategy = createFlexibleConnectedPositionStrategy(this.injector, mention)
      .withViewportMargin(gap)
      .withFlexibleDimensions(false)
      .withPositions([
        { originX: 'center', originY: 'top', overlayX: 'center', overlayY: 'bottom', offsetY: -gap },
        { originX: 'center', originY: 'bottom', overlayX: 'center', overlayY: 'top', offsetY: gap },
      ]);
    this.card = createOverlayRef(this.injector, { positionStrategy, disposeOnNavigation: true });
    this.card.attach(new ComponentPortal(MemberCardComponent)).setInput('person', person);
  }
}
