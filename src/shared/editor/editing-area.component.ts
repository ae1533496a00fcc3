import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  type OnInit,
  ViewEncapsulation,
  effect,
  inject,
  input,
  output,
} from '@angular/core';
import { type ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import type { Editor } from './editor';
import { OutsideLinksDirective } from '~/core/sanitiser/outside-links.directive';

/** Shows the text of an `Editor`, and binds it to a form control as HTML. */
@Component({
  selector: 'zel-editing-area',
  template: '',
  styleUrls: ['./edited-text.scss', './editing-area.component.scss'],
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: EditingAreaComponent, multi: true }],
  hostDirectives: [OutsideLinksDirective],
  host: { class: 'editor-content', '(focusout)': 'isEdited && onTouched()' },
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditingAreaComponent implements ControlValueAccessor, OnInit {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly editor = input.required<Editor>();
  readonly accessibleName = input<string | null>();
  readonly disabledChange = output<boolean>();

  /** Whether the user has edited the text. Before that, leaving the editor doesn't mark its control as touched. */
  protected isEdited = false;
  protected onTouched = () => {};
  private onChange = (_html: string) => {};

  constructor() {
    effect(() => (this.editor().view.dom.ariaLabel = this.accessibleName() || null));
  }

  ngOnInit() {
    this.element.append(this.editor().view.dom);
    this.editor().editedHtml$.subscribe(html => {
      this.isEdited = true;
      this.onChange(html);
    });
  }

  writeValue(html: string | null) {
    this.editor().setHtml(html);
  }

  registerOnChange(onChange: (html: string) => void) {
    this.onChange = onChange;
  }

  registerOnTouched(onTouched: () => void) {
    this.onTouched = onTouched;
  }

  setDisabledState(isDisabled: boolean) {
    this.disabledChange.emit(isDisabled);
  }
}
