import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { ToastNoAnimation } from 'ngx-toastr';

const easing = 'ease-in';

/** Base class of all toasts. They fade in, and are removed after they have faded out. */
@Component({
  template: '',
  host: { '[style.animation]': 'flyInOut()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export abstract class BaseToastComponent extends ToastNoAnimation {
  protected readonly easeTime = Number(this.toastPackage.config.easeTime);
  /** Start of the names of the CSS animations, for example of "fly-in" and "fly-out". */
  protected readonly motion: string = 'fly';

  protected readonly flyInOut = computed(() => {
    const fading = `${this.easeTime}ms ${easing} both`;
    return {
      inactive: null,
      active: `${this.motion}-in ${fading}, pass-through ${this.easeTime}ms`,
      removed: `${this.motion}-out ${fading}`,
    }[this.state()];
  });

  override remove() {
    if (this.state() === 'removed') return;
    clearTimeout(this.timeout);
    this.state.set('removed');
    this.timeout = this.timeoutsService.setTimeout(
      () => this.toastrService.remove(this.toastPackage.toastId),
      this.easeTime,
    );
  }
}
