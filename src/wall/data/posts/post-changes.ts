import { updateItems } from '~/core/store/list-operators';
import type { DashboardPostItem } from '../dashboard-post-item';

type Posts = readonly DashboardPostItem[];

/** What an event does to some of the posts. It must do no harm to those that have it already. */
export type PostsChange = (posts: Posts, belongs: (post: DashboardPostItem) => boolean) => Posts;

/** A post that is new, or has changed. It stays only where it belongs; a featured one takes the mark from the others. */
export function putPost(post: DashboardPostItem): PostsChange {
  return (posts, belongs) => {
    const others = posts.filter(({ id }) => id !== post.id);
    const marked = post.isFavorite
      ? changePosts(({ isFavorite }) => !!isFavorite, { isFavorite: false })(others)
      : others;
    return belongs(post) ? [...marked, post] : marked;
  };
}

export function changePosts(
  isMeant: (post: DashboardPostItem) => boolean,
  change: Partial<DashboardPostItem> | ((post: DashboardPostItem) => DashboardPostItem),
): (posts: Posts) => Posts {
  return posts => updateItems(isMeant, change)(posts as DashboardPostItem[]);
}

/** It is only marked: somebody may be writing in it, or a comment below it. */
export function removePost(postId: number, unsentComment?: string) {
  return changePosts(({ id }) => id === postId, { isPermanentlyDeleted: true, unsentComment });
}

export function allOf(changes: readonly PostsChange[]): PostsChange {
  return (posts, belongs) => changes.reduce((result, change) => change(result, belongs), posts);
}
