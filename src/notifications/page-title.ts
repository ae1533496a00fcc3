import { CounterHelper } from '~/shared/counter/counter.helper';

/** The browser's title: what waits for the person, then the product's name. */
export function pageTitle(count: number, projectName: string) {
  const waiting = CounterHelper.getCount(count);
  return waiting ? `(${waiting}) ${projectName}` : projectName;
}
