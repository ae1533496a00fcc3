import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'positions-board-view', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class PositionsBoardViewComponent {}
