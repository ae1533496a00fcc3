import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { BenchCaseComponent } from '../bench-case.component';
import { everyKindOfNode } from './editor-sample';
import { EditorModule } from '~/shared/editor/editor.module';
import { insertTextPlugin } from '~/shared/editor/plugins/insert-text.plugin';
import { EditorToolbarItem as Item } from '~/shared/editor/toolbar/editor-toolbar-item';
import { MenuMemberComponent } from '~/shared/people/menu-member.component';
import { FormValidators } from '~/shared/validators/form-validators';

@Component({
  imports: [
    BenchCaseComponent,
    EditorModule,
    MatButton,
    MatFormFieldModule,
    MatInput,
    MenuMemberComponent,
    ReactiveFormsModule,
  ],
  template: `
    <bench-case name="every item">
      <div class="sides">
        <zel-editor label="Post" placeholder="" [editorControl]="post" [toolbarItems]="allItems" [plugins]="plugins" />
        <div>
          <button matButton type="button" (click)="post.setValue(sample)">Every kind of node</button>
          <mat-form-field appearance="outline">
            <mat-label>Stored HTML</mat-label>
            <textarea matInput rows="12" [formControl]="stored"></textarea>
          </mat-form-field>
        </div>
      </div>
    </bench-case>
    <bench-case name="read-only">
      <zel-editor label="Notes" [editorControl]="notes" [toolbarItems]="fewItems" [editable]="false" />
    </bench-case>
    <bench-case name="page view, required">
      <zel-editor ariaLabel="Message" placeholder="Type a message" [editorControl]="message" [isPageView]="true" />
    </bench-case>
    <bench-case name="phone">
      @if (showsPhone()) {
        <zel-editor
          label="On a phone"
          [editorControl]="phone"
          [toolbarItems]="fewItems"
          [isMobile]="true"
          [autoFocus]="true"
        />
      } @else {
        <button matButton type="button" (click)="showsPhone.set(true)">Write on a phone</button>
      }
    </bench-case>
    <bench-case name="member">
      <menu-member [member]="{ id: 3, name: 'Tessa Engel', initials: 'TE', photo: '' }" />
    </bench-case>
  `,
  styles: `
    .sides {
      display: flex;
      flex-wrap: wrap;
      align-items: start;
      gap: 16px;

      > zel-editor {
        flex: 3 1 560px;
      }

      > div {
        flex: 1 1 240px;
      }
    }

    mat-form-field {
      width: 100%;
      margin-top: 16px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditorBench {
  protected readonly sample = everyKindOfNode;
  protected readonly plugins = [insertTextPlugin()];
  protected readonly showsPhone = signal(false);

  protected readonly post = new FormControl('');
  /**
   * The HTML of the post as a text that can be edited. It is a control, because a binding would miss changes that are
   * reverted before the next frame.
   */
  protected readonly stored = new FormControl('');
  protected readonly notes = new FormControl('<p>Plays <strong>left back</strong>.</p><ul><li><p>Size M</p></li></ul>');
  protected readonly message = new FormControl('', FormValidators.noEmptyRecordValidator);
  protected readonly phone = new FormControl('');

  protected readonly fewItems = [Item.FontSize, Item.Bold, Item.MenuJustify, Item.Separator, Item.UnorderedList];
  protected readonly allItems = [
    ...[Item.FontSize, Item.Bold, Item.Italic, Item.Underline, Item.Strikethrough, Item.MenuFontProperties],
    ...[Item.Separator, Item.JustifyLeft, Item.JustifyCenter, Item.JustifyRight, Item.MenuJustify],
    ...[Item.Separator, Item.UnorderedList, Item.OrderedList, Item.Table],
    [Item.Italic, Item.FontSize, Item.Separator, Item.OrderedList, Item.Table, [Item.Strikethrough]],
  ];

  constructor() {
    this.post.valueChanges.subscribe(html => this.stored.setValue(html, { emitEvent: false }));
    this.stored.valueChanges.subscribe(html => this.post.setValue(html, { emitEvent: false }));
  }
}
