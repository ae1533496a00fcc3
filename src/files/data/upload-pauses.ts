/** Milliseconds before each further attempt: a server that starts anew is back by the last. */
export const uploadPauses = [1000, 3000, 6000];
