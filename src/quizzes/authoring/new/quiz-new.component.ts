import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'quiz-new', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class QuizNewComponent {}
