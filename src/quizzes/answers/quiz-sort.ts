import type { FormControl } from '@angular/forms';

interface Numbered {
  controls: { orderIndex: FormControl<number> };
}

/** Results go by the author's numbers; elsewhere the order is that of the list, which the server may have shuffled. */
export function quizSort<Group extends Numbered>(groups: readonly Group[], isResultMode = false) {
  const place = ({ controls }: Group) => controls.orderIndex.value;
  return isResultMode ? [...groups].sort((a, b) => place(a) - place(b)) : [...groups];
}
