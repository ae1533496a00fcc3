/** Returns the key under which unsaved answers are kept if the page of the attempt closes unexpectedly. */
export const getUnsavedAnswersKey = (quizId: number) => `quizzes/${quizId}/attempt`;
