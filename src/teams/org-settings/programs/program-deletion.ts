import { injectDeletionQuestion } from '~/shared/dialogs/deletion-question';

/** Gives a function that asks before programs are deleted, and answers only with a yes. */
export function injectProgramDeletion() {
  const ask = injectDeletionQuestion();
  return (names: readonly (string | undefined)[]) =>
    ask(
      names.length > 1
        ? { title: 'PROGRAMS.DELETE_PROGRAMS_TITLE', message: 'PROGRAMS.DELETE_PROGRAMS_MESSAGE' }
        : { title: 'PROGRAMS.DELETE_PROGRAM_TITLE', message: 'PROGRAMS.DELETE_PROGRAM_MESSAGE' },
      names,
    );
}
