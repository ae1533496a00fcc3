import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'quiz-passing-view', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class QuizPassingViewComponent {}
