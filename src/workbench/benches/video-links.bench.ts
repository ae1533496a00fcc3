import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { BenchCaseComponent } from '../bench-case.component';
import { SharedPipesModule } from '~/shared/pipes/shared-pipes.module';
import { VideoEmbedHelper } from '~/shared/video-links/video-embed.helper';

@Component({
  imports: [BenchCaseComponent, MatFormFieldModule, MatInput, SharedPipesModule],
  template: `
    <bench-case name="A link becomes a player">
      <mat-form-field appearance="outline">
        <mat-label>Link</mat-label>
        <input #field matInput (input)="link.set(field.value)" />
      </mat-form-field>
      <div class="preview" [innerHTML]="embed()?.code | safeHtml"></div>
    </bench-case>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VideoLinksBench {
  protected readonly link = signal('');
  protected readonly embed = computed(() => VideoEmbedHelper.convertMediaURLToVideoEmbed(this.link(), 'auto', '200'));
}
