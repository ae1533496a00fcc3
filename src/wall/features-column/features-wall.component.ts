import { ChangeDetectionStrategy, Component } from '@angular/core';

/** Beside the posts: what is next, and what waits for the person. */
@Component({ selector: 'zel-features-wall', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class FeaturesWallComponent {}
