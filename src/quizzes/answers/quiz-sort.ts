import type { AnswerGroup } from '../data/quiz-forms';

/** Results go by the author's numbers; elsewhere the order is that of the list, which the server may have shuffled. */
export function quizSort<Group extends Pick<AnswerGroup, 'controls'>>(groups: readonly Group[], isResultMode = false) {
  const place = ({ controls }: Group) => controls.orderIndex.value ?? 0;
  return isResultMode ? [...groups].sort((a, b) => place(a) - place(b)) : [...groups];
}
