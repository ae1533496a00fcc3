import { Directive, ElementRef, computed, effect, inject, input, signal, untracked, viewChild } from '@angular/core';
import type { FormArray } from '@angular/forms';
import { QuestionPanelComponent } from './question-panel.component';
import type { QuestionGroup } from '../data/forms/quiz-forms';
import type { QuizType } from '../data/quizzes.enums';
import { controlValue } from '~/shared/toolbars/control-value';

/** Shows one question at a time. */
@Directive({ host: { '[class.mobile]': 'isMobile()' } })
export abstract class BaseQuestionNavigator {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly panel = viewChild(QuestionPanelComponent);

  readonly questionsFormArray = input.required<FormArray<QuestionGroup>>();
  readonly quizType = input<QuizType | null>();
  readonly isMobile = input(false);

  /** Its place in the list. */
  protected readonly selectedQuestionIdx = signal<number | null>(null);
  protected readonly selectedQuestionForm = signal<QuestionGroup | null>(null);

  private readonly change = controlValue(this.questionsFormArray);
  protected readonly total = computed(() => {
    this.change();
    return this.questionsFormArray().length;
  });
  /** The place of the question that shows, as people count; 0 without one. */
  protected readonly number = computed(() => (this.total() ? (this.selectedQuestionIdx() ?? -1) + 1 : 0));
  protected readonly isFirst = computed(() => this.number() <= 1);
  protected readonly isLast = computed(() => !this.number() || this.number() === this.total());

  constructor() {
    effect(() => {
      this.questionsFormArray();
      untracked(() => this.selectDefaultQuestion());
    });
    effect(() => {
      this.selectedQuestionForm();
      // The next question begins at its top.
      this.element.querySelector('.question')?.scrollTo({ top: 0 });
    });
  }

  protected onSelect(question: QuestionGroup) {
    this.show(question);
    this.closePanel();
  }

  /** Goes on to the next question, or back to the one before. */
  protected onSwitchQuestion(next: boolean) {
    const question = this.questionsFormArray().controls[(this.selectedQuestionIdx() ?? 0) + (next ? 1 : -1)];
    if (question) this.show(question);
  }

  protected selectDefaultQuestion(index = 0) {
    this.show(this.questionsFormArray().controls[index]);
  }

  protected show(question?: QuestionGroup | null) {
    this.selectedQuestionForm.set(question ?? null);
    this.selectedQuestionIdx.set(question ? this.questionsFormArray().controls.indexOf(question) : null);
  }

  protected closePanel() {
    this.panel()?.close();
  }
}
