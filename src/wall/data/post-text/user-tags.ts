interface TaggedUser {
  id: number;
  selected?: boolean;
  assigned?: boolean;
}

const userTag = /(userid="(\d+)" class=)"user-tag(?:\sassigned-user)?"/gi;

/** Marks the tags of those who are chosen for the post, and of nobody else. */
export function processUserTags(text: string, users: readonly TaggedUser[]) {
  const chosen = new Set(users.flatMap(({ id, selected, assigned }) => (selected || assigned ? id : [])));
  return text.replace(
    userTag,
    (_, start: string, id: string) => `${start}"user-tag${chosen.has(Number(id)) ? ' assigned-user' : ''}"`,
  );
}
