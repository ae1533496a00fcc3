import { Directive, inject } from '@angular/core';
import { LinkOpener } from '~/native/link-opener';

/** Opens the links in texts from users or the server separately, so that they don't replace this page. */
@Directive({ selector: '[zelOutsideLinks]', host: { '(click)': 'openForeignLink($event)' } })
export class OutsideLinksDirective {
  private readonly links = inject(LinkOpener);

  protected openForeignLink(click: MouseEvent) {
    const link = (click.target as Element).closest('a');
    if (!link?.protocol.startsWith('http') || link.origin === location.origin) return;
    click.preventDefault();
    this.links.open(link.href).catch(() => undefined);
  }
}
