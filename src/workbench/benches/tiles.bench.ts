import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatMenuItem } from '@angular/material/menu';
import { BenchCaseComponent } from '../bench-case.component';
import dayjs from '~/core/helpers/dayjs';
import { DataTileInfoComponent } from '~/shared/tiles/data-tile-info.component';
import { TileComponent } from '~/shared/tiles/tile.component';
import { TilesModule } from '~/shared/tiles/tiles.module';

const longText = 'A name that is much longer than the room which a tile on a phone can give to it';
const start = dayjs('2026-03-14T18:00').unix();
const training = { name: 'Training', startTime: start, endTime: start + 5400, isAllDay: false, location: 'Pitch 2' };

@Component({
  imports: [BenchCaseComponent, DataTileInfoComponent, MatButton, MatMenuItem, TileComponent, TilesModule],
  template: `
    <bench-case name="choose several">
      <button matButton="outlined" type="button" (click)="isChoosing.set(!isChoosing())">Choose</button>
    </bench-case>
    @for (title of ['Offside rule', longText]; track title) {
      <bench-case [name]="'named item ' + ($index + 1)">
        <zel-tile [multiSelected]="isChoosing()" [selected]="$index === 1">
          <zel-tile-icon class="quiz-tile" subtitle="Due <b>tomorrow</b>" tooltipText="New" [title]="title" />
          <zel-tile-menu [id]="$index">
            <button mat-menu-item type="button">Edit</button>
            <button mat-menu-item type="button">Delete</button>
          </zel-tile-menu>
        </zel-tile>
      </bench-case>
    }
    @for (event of events; track event.name) {
      <bench-case [name]="'event ' + ($index + 1)">
        <zel-tile [multiSelected]="isChoosing()">
          <zel-tile-type-date [tile]="event" />
          <zel-tile-menu><button mat-menu-item type="button">Edit</button></zel-tile-menu>
        </zel-tile>
      </bench-case>
    }
    <bench-case name="thumbnail">
      <div style="position: relative; width: 217px; height: 190px">
        <zel-tile-type-icon
          imgName="positions-board"
          subtitle="Modified 3/14/2026"
          tooltipText="New"
          [multiSelected]="isChoosing()"
          [selected]="true"
          [title]="longText"
        />
      </div>
    </bench-case>
    <bench-case name="person">
      <zel-data-tile-info subtitle="Head coach" title="Maya Okafor" [personId]="5" />
    </bench-case>
    <bench-case name="guardian">
      <zel-data-tile-info
        arrowTitle="expand_more"
        backgroundImage="assets/logo_horiz.png"
        rightTitle="Owner"
        [isGuardian]="true"
        [personId]="6"
        [showContactArrows]="true"
        [subtitle]="longText"
        [title]="longText"
      />
    </bench-case>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TilesBench {
  protected readonly longText = longText;
  protected readonly isChoosing = signal(false);
  protected readonly events = [
    { ...training, tooltipText: 'New place' },
    { ...training, name: longText, color: '#ffffff', endTime: start + 3 * 86_400, isAllDay: true, location: longText },
    { ...training, name: 'Camp', color: '#c62a2f', location: undefined },
  ];
}
