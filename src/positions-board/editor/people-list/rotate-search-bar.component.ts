import { ChangeDetectionStrategy, Component, ViewEncapsulation, input, output } from '@angular/core';
import { SearchComponent } from '~/shared/search/search.component';

/** A search field whose icon rotates when the icon changes. */
@Component({
  selector: 'zel-rotate-search-bar',
  imports: [SearchComponent],
  template: `
    <zel-search
      [delay]="300"
      [inputWidth]="isMobile() ? mobileWidth : 204"
      (searchChanged)="searchChange.emit($event)"
      (searchClosed)="searchClose.emit()"
      (searchOpened)="searchOpen.emit()"
    />
    <ng-content />
  `,
  styles: `
    zel-rotate-search-bar {
      display: flex;
      align-items: center;

      mat-icon {
        transition: rotate 200ms;

        @starting-style {
          rotate: -225deg;
        }
      }
    }
  `,
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RotateSearchBarComponent {
  readonly isMobile = input(false);
  readonly searchChange = output<string>();
  readonly searchClose = output();
  readonly searchOpen = output();

  protected readonly mobileWidth = innerWidth * 0.85;
}
