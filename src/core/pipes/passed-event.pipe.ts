import { Pipe, type PipeTransform } from '@angular/core';

@Pipe({ name: 'passedEvent' })
export class PassedEventPipe implements PipeTransform {
  /** The time in Unix seconds. */
  transform(time: number): boolean {
    return time * 1000 < Date.now();
  }
}
