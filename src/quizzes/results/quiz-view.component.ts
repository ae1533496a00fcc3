import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'quiz-view', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class QuizViewComponent {}
