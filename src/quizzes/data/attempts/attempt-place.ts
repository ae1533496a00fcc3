/** Where the tab keeps an attempt whose page went without a question. */
export const attemptPlace = (quizId: number) => `quizzes/${quizId}/attempt`;
