import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'quiz-board', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class QuizBoardComponent {}
