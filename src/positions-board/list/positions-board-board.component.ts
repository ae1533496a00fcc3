import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'positions-board-board', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class PositionsBoardBoardComponent {}
