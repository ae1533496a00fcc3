import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'quiz-navigate', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class QuizNavigateComponent {}
