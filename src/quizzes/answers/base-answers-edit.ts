import { moveItemInArray } from '@angular/cdk/drag-drop';
import { Directive, computed, input, output, signal } from '@angular/core';
import type { FormArray } from '@angular/forms';
import { quizSort } from './quiz-sort';
import type { AnswerGroup } from '../data/forms/quiz-forms';
import { QuizHelper } from '../data/quiz/quiz.helper';
import { QuizResponseType, type QuizType } from '../data/quizzes.enums';
import { controlValue } from '~/shared/toolbars/control-value';

interface Choice {
  checked: boolean;
}

/** The options of a question, as its author edits them. */
@Directive()
export abstract class BaseAnswersEdit {
  readonly answersArray = input.required<FormArray<AnswerGroup>>();
  /** Without a right option a quiz's question can't be saved. */
  readonly hasCorrectAnswers = input(true);
  readonly responseType = input<QuizResponseType | null>();
  readonly quizType = input<QuizType | null>();

  readonly addAnswer = output<void>();
  /** The option's place. */
  readonly deleteAnswer = output<number>();
  readonly updateAnswer = output<AnswerGroup>();
  readonly duplicateAnswer = output<AnswerGroup>();
  readonly orderChanged = output<AnswerGroup[]>();

  /** The option whose menu is open, by its number. */
  protected readonly menuIndex = signal<number | null>(null);
  private readonly answersChange = controlValue(this.answersArray);
  protected readonly options = computed(() => {
    this.answersChange();
    return quizSort(this.answersArray().controls);
  });
  protected readonly isMultiple = computed(() => this.responseType() === QuizResponseType.Multiple);
  protected readonly isBool = computed(() => this.responseType() === QuizResponseType.Bool);
  protected readonly isSurvey = computed(() => QuizHelper.isSurvey(this.quizType()));

  protected onAdd() {
    this.addAnswer.emit();
  }

  protected onDelete(index: number) {
    this.deleteAnswer.emit(index);
  }

  protected onDuplicate(answer?: AnswerGroup | null) {
    if (answer) this.duplicateAnswer.emit(answer);
  }

  protected onUpdate(answer?: AnswerGroup | null) {
    if (answer) this.updateAnswer.emit(answer);
  }

  protected onSelectOne(source?: Choice | null, answerGroup?: AnswerGroup | null) {
    if (!source || !answerGroup) return;
    for (const { controls } of this.answersArray().controls)
      mark(controls, controls === answerGroup.controls && source.checked);
  }

  protected onSelectMulti(source?: Choice | null, answerGroup?: AnswerGroup | null) {
    if (source && answerGroup) mark(answerGroup.controls, source.checked);
  }

  protected onMenuSwitch(answer: AnswerGroup | null, state: boolean) {
    this.menuIndex.set(state && answer ? answer.controls.orderIndex.value : null);
  }

  /** A key that is held down comes faster than the options are numbered anew. */
  protected onStep(answer: AnswerGroup, by: number) {
    const index = this.answersArray().controls.indexOf(answer);
    this.onOrderChanged(index, index + by);
  }

  protected onOrderChanged(previousIndex: number, currentIndex: number) {
    const { controls } = this.answersArray();
    if (!controls[currentIndex] || previousIndex === currentIndex) return;
    moveItemInArray(controls, previousIndex, currentIndex);
    this.answersArray().updateValueAndValidity();
    this.orderChanged.emit(controls);
  }
}

function mark({ isTrue }: AnswerGroup['controls'], isRight: boolean) {
  if (isTrue.value === isRight) return;
  isTrue.setValue(isRight);
  isTrue.markAsDirty();
}
