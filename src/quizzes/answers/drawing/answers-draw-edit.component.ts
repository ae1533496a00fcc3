import { ChangeDetectionStrategy, Component } from '@angular/core';
import { BaseAnswersEdit } from '../base-answers-edit';

@Component({ selector: 'answers-draw-edit', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class AnswersDrawEditComponent extends BaseAnswersEdit {}
