import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, output } from '@angular/core';
import { Relation } from '~/core/models/relation';
import { getContactPersonId } from '~/accounts/contacts/data/contact-list';
import { TileItemComponent } from '~/shared/tiles/tile-item.component';

/** Shows a person's contacts as tiles. */
@Component({
  selector: 'zel-contact-tiles',
  imports: [TileItemComponent],
  template: `
    @for (tile of tiles(); track tile.contact.id) {
      @let contact = tile.contact;
      <zel-tile-item
        [class.active]="contact.id === activeId()"
        [canDelete]="canEdit()"
        [canModify]="!canInvite()"
        [model]="tile.model"
        [pressed]="contact.id === activeId()"
        [sendEmail]="canInvite()"
        [showMenu]="canEdit() || canInvite()"
        (changeGuard)="changeGuard.emit(contact)"
        (edit)="edit.emit(contact)"
        (remove)="remove.emit(contact)"
        (select)="selected.emit(contact)"
        (sendInvite)="invite.emit(contact)"
      />
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(min(100%, 260px), 1fr));
      gap: 4px;
      margin-inline: -12px;
    }

    zel-tile-item {
      width: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactTilesComponent {
  readonly contacts = input.required<readonly Relation[]>();
  readonly ownerId = input.required<number | null>();
  /** The `id` of the selected record in `contacts`. This isn't the id of the person who is the contact. */
  readonly activeId = input<number | null>();
  readonly canEdit = input(false);
  /** Whether the menu of each tile offers to invite the contact, instead of editing the contact. */
  readonly canInvite = input(false, { transform: booleanAttribute });

  readonly selected = output<Relation>();
  readonly changeGuard = output<Relation>();
  readonly edit = output<Relation>();
  readonly invite = output<Relation>();
  readonly remove = output<Relation>();

  /**
   * The tiles expect the id of the person who is the contact in `personId`. In `contacts`, `personId` can also be the
   * id of the person whose contacts are shown (`ownerId`).
   */
  protected readonly tiles = computed(() =>
    this.contacts().map(contact => ({
      contact,
      model: new Relation({ ...contact, personId: getContactPersonId(contact, this.ownerId()) }),
    })),
  );
}
