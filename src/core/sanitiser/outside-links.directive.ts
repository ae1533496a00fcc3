import { Directive, inject } from '@angular/core';
import { LinkOpener } from '~/native/link-opener';

/** Links in a text of the server's or of members open beside the client, and not in its place. */
@Directive({ selector: '[zelOutsideLinks]', host: { '(click)': 'open($event)' } })
export class OutsideLinksDirective {
  private readonly links = inject(LinkOpener);

  protected open(click: MouseEvent) {
    const link = (click.target as Element).closest('a');
    if (!link?.protocol.startsWith('http') || link.origin === location.origin) return;
    click.preventDefault();
    this.links.open(link.href).catch(() => undefined);
  }
}
